import { defineConfig } from 'vite';

/** The server runs on Node.js with the installed dependencies beside it. */
export default defineConfig({
  publicDir: false,
  build: { ssr: 'server/main.ts', outDir: 'dist/server', target: 'node20' },
});
