import { loadEnv, type Plugin } from 'vite';
import { defineConfig } from 'vitest/config';

export default defineConfig(({ mode }) => ({
  // Relative addresses, since a phone loads the app from its own files.
  base: './',
  plugins: [contentPolicy(loadEnv(mode, process.cwd()))],
  build: {
    outDir: mode === 'phone' ? 'dist/phone' : 'dist/app',
    emptyOutDir: mode !== 'simulator',
    target: 'es2023',
    modulePreload: { polyfill: false },
    rolldownOptions: {
      // The simulator is built separately. Otherwise each module it shares with the app is one more request at start.
      input: (mode === 'simulator'
        ? { simulator: 'simulator/index.html', maps: 'simulator/maps.ts' }
        : { app: 'index.html' }) as Record<string, string>,
      output: {
        entryFileNames: ({ name }) => (name === 'maps' ? 'maps/script.js' : 'assets/[name]-[hash].js'),
      },
    },
  },
  test: {
    environment: 'happy-dom',
    // Newer versions of Node.js have a `localStorage` of their own, which would hide that of the environment.
    execArgv: process.allowedNodeEnvironmentFlags.has('--webstorage') ? ['--no-webstorage'] : [],
    include: ['test/unit/**/*.test.ts'],
    testTimeout: 30_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
    // As in the app: what the user left behind is no failure.
    onUnhandledError: ({ name }) => name !== 'AbortError',
  },
}));

/** Lets the page reach the servers, the maps service and the video site that the build names, and nothing else. */
function contentPolicy(env: Record<string, string>): Plugin {
  const originOf = (address?: string) => (address ? new URL(address).origin : '');
  const servers = [env.VITE_SERVER, ...(env.VITE_OTHER_SERVERS ?? '').split(/\s+/)].map(originOf).join(' ');
  const maps = env.VITE_MAPS_ORIGINS ?? originOf(env.VITE_MAPS_SCRIPT);
  const policy = [
    `default-src 'self' ${maps}`,
    `connect-src 'self' ${servers} ${maps}`,
    `img-src 'self' data: blob: ${servers} ${maps}`,
    `media-src 'self' blob: ${servers}`,
    `frame-src 'self' ${maps} ${originOf(env.VITE_VIDEO_ADDRESS)}`,
    // An outside maps service writes styles of its own.
    `style-src 'self' ${maps && "'unsafe-inline'"}`,
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
    "require-trusted-types-for 'script'",
    `trusted-types kovira dompurify ${maps && '*'}`,
  ];
  return {
    name: 'content-policy',
    transformIndexHtml: (page) =>
      page.replace('%CONTENT_POLICY%', policy.join('; ').replace(/ +(?=;|$)/g, '')),
  };
}
