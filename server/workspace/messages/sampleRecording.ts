/** The sample data's recording: a chime of three notes, as a WAV file. */
import type { FastifyInstance } from 'fastify';
import { sendFile } from '../../uploads/ranges.ts';

export const SAMPLE_RECORDING = 'recordings/chime.wav';

const SAMPLES_PER_SECOND = 8000;
const NOTES_IN_HERTZ = [523, 659, 784];

export function registerSampleRecording(app: FastifyInstance): void {
  app.get(`/Kovira/${SAMPLE_RECORDING}`, (_request, reply) =>
    sendFile(reply, 'audio/wav', waveFile(Buffer.from(NOTES_IN_HERTZ.flatMap(fadingNote)))),
  );
}

/** One second of 8-bit samples. */
function fadingNote(hertz: number): number[] {
  return Array.from({ length: SAMPLES_PER_SECOND }, (_, at) => {
    const time = at / SAMPLES_PER_SECOND;
    return 128 + 80 * Math.exp(-4 * time) * Math.sin(2 * Math.PI * hertz * time);
  });
}

function waveFile(samples: Buffer): Buffer {
  const header = Buffer.alloc(44);
  header.write('RIFF');
  header.writeUInt32LE(36 + samples.length, 4);
  header.write('WAVEfmt ', 8);
  header.writeUInt32LE(16, 16); // the size of the format block
  header.writeUInt16LE(1, 20); // uncompressed
  header.writeUInt16LE(1, 22); // channels
  header.writeUInt32LE(SAMPLES_PER_SECOND, 24);
  header.writeUInt32LE(SAMPLES_PER_SECOND, 28); // bytes per second
  header.writeUInt16LE(1, 32); // bytes per sample
  header.writeUInt16LE(8, 34); // bits per sample
  header.write('data', 36);
  header.writeUInt32LE(samples.length, 40);
  return Buffer.concat([header, samples]);
}
