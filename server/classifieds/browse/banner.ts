/** The banner at the foot of a shared post. Like the sample pictures, it is a drawing. */
import type { FastifyInstance } from 'fastify';

const BANNER = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 340 96" font-family="system-ui, sans-serif">
<rect width="340" height="96" fill="#0b5d4e"/>
<g fill="#ffc83d"><circle cx="32" cy="62" r="8"/><circle cx="52" cy="32" r="8"/><circle cx="72" cy="62" r="8"/></g>
<path d="M32 62l20-30 20 30z" fill="none" stroke="#ffc83d" stroke-width="3"/>
<text x="98" y="48" fill="#fff" font-size="28" font-weight="700">Kovira</text>
<text x="98" y="69" fill="#dcefe9" font-size="14">Connecting through Referrals</text>
</svg>`;

export function registerShareBanner(app: FastifyInstance): void {
  app.get('/Kovira/QOACategoryImages/ShareBottomBanner.jpg', (_request, reply) =>
    reply.type('image/svg+xml').header('Cache-Control', 'max-age=86400').send(BANNER),
  );
}
