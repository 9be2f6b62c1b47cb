/*
 * Builds the two benchmark pages into `dist/bench`, the folder that their benchmarks serve.
 */
import { defineConfig } from 'vite';

export default defineConfig({
  root: import.meta.dirname,
  base: './',
  publicDir: '../public',
  build: {
    outDir: '../dist/bench',
    emptyOutDir: true,
    target: 'es2023',
    rolldownOptions: { input: ['rows.html', 'contacts.html'] },
  },
});
