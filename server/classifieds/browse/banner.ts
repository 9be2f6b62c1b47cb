/** The banner at the foot of a shared post. Like the sample pictures, it is a drawing. */
import type { FastifyInstance } from 'fastify';

/**
 * The `viewBox` without a width or height fixes only the proportions, 340 to 96, so the drawing
 * scales without blurring.
 */
const BANNER = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 340 96" font-family="system-ui, sans-serif">
<rect width="340" height="96" fill="#0b5d4e"/>
<g transform="translate(20 16)"><rect width="64" height="64" rx="18" fill="#ffc83d"/><path d="M22 17v30M22 33l19-15M27 30l15 17" fill="none" stroke="#0b5d4e" stroke-width="6"/><g fill="#0b5d4e"><circle cx="22" cy="17" r="6"/><circle cx="22" cy="47" r="6"/><circle cx="42" cy="17" r="6"/><circle cx="42" cy="47" r="6"/></g></g>
<text x="98" y="48" fill="#fff" font-size="28" font-weight="700">Kovira</text>
<text x="98" y="69" fill="#dcefe9" font-size="14">Connecting through Referrals</text>
</svg>`;

export function registerShareBanner(app: FastifyInstance): void {
  // The path ends in .jpg but the content is SVG, so the type must be set: Fastify would send a
  // string as plain text. Clients may keep it for 86400 seconds, so a changed banner can take a
  // day to appear.
  app.get('/Kovira/QOACategoryImages/ShareBottomBanner.jpg', (_request, reply) =>
    reply.type('image/svg+xml').header('Cache-Control', 'max-age=86400').send(BANNER),
  );
}
