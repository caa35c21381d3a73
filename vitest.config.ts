import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'headless',
          include: ['{src,server,tools,tests}/**/*.test.ts'],
          exclude: ['tests/browser/**'],
          // Some tests simulate hours or run thousands of cases; a busy machine takes its time.
          testTimeout: 60_000,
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
