import type { Recording } from './phone.ts';

/** Speech needs no more; five minutes take 1.2 MB. */
const BITS_PER_SECOND = 32_000;

/** `Device.record` for any web view with `MediaRecorder`. Chromium records WebM with Opus. */
export async function recordMicrophone(): Promise<Recording> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
  const release = () => {
    for (const track of stream.getTracks()) track.stop();
  };
  try {
    const recorder = new MediaRecorder(stream, { audioBitsPerSecond: BITS_PER_SECOND });
    // The data comes in one piece at the end, also when the system ends the recording first.
    const audio = new Promise<Blob>((resolve) => {
      recorder.ondataavailable = ({ data }) => resolve(data);
    });
    recorder.start();
    return {
      stop() {
        recorder.stop();
        release();
        return audio;
      },
    };
  } catch (failure) {
    release();
    throw failure;
  }
}
