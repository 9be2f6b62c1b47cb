/** The text messages that the server sends: this machine's simulated phone and terminal show them. */
import type { FastifyInstance, FastifyRequest } from 'fastify';

export interface TextMessage {
  id: number;
  mobile: string;
  text: string;
  time: number;
}

const KEPT = 100;

export class Texts {
  readonly sent: TextMessage[] = [];
  readonly #receivers = new Set<(message: TextMessage) => void>();
  /** Goes on from the time of the start, so that a phone that reconnects after a restart misses no code. */
  #lastId = Date.now();

  onSent(receive: (message: TextMessage) => void): () => void {
    this.#receivers.add(receive);
    return () => this.#receivers.delete(receive);
  }

  send(mobile: string, text: string, now: Date): void {
    this.#lastId += 1;
    const message = { id: this.#lastId, mobile, text, time: now.getTime() };
    this.sent.push(message);
    if (this.sent.length > KEPT) this.sent.shift();
    for (const receive of this.#receivers) receive(message);
  }
}

/** Server-sent events, one per message, the earlier ones first. They hold codes, so nobody else may listen. */
export function registerTexts(app: FastifyInstance, texts: Texts): void {
  app.get('/simulator/texts', (request, reply) => {
    if (!comesFromThisMachine(request)) return reply.code(403).send();
    reply.hijack();
    const stream = reply.raw;
    stream.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' });
    stream.flushHeaders();
    const write = (message: TextMessage) =>
      stream.write(`id: ${message.id}\ndata: ${JSON.stringify(message)}\n\n`);
    const lastSeen = Number(request.headers['last-event-id'] ?? 0);
    texts.sent.filter(({ id }) => id > lastSeen).forEach(write);
    stream.on('close', texts.onSent(write));
  });
}

/** The host name is checked too, against DNS rebinding. What an HTTPS proxy on this machine passes on comes from others. */
function comesFromThisMachine({ ip, hostname, headers }: FastifyRequest): boolean {
  const loopback = ['127.0.0.1', '::1', '::ffff:127.0.0.1'].includes(ip);
  const isProxied = headers['x-forwarded-proto'] !== undefined;
  return loopback && !isProxied && ['localhost', '127.0.0.1', '[::1]'].includes(hostname);
}
