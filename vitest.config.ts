import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'headless',
          include: ['{src,server,tools,tests}/**/*.test.ts'],
          exclude: ['tests/browser/**'],
        },
      },
      {
        // Against the built site: `vite build` comes first.
        test: {
          name: 'browser',
          include: ['tests/browser/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          fileParallelism: false,
        },
      },
    ],
  },
});
