import { defineConfig } from 'vite';
import { gameServerPlugin } from './server/vite-plugin.ts';
import { gapsFirst } from './tools/packages/gaps-first.ts';
import { guardedFields } from './tools/packages/guard-fields.ts';
import { miniGamePackages } from './tools/packages/plugin.ts';
import { gameBundles } from './tools/vite/plugin.ts';

export default defineConfig({
  // Relative, so that the build runs from any folder of a server.
  base: './',
  plugins: [gameBundles(), gameServerPlugin(), guardedFields, miniGamePackages()],
  build: {
    target: 'es2022',
    // All features are one part, which comes as a whole.
    chunkSizeWarningLimit: 2500,
    rolldownOptions: { output: { codeSplitting: gapsFirst } },
  },
});
