import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    projects: [
      {
        // Rewritten modules are kept from run to run, but for those whose patterns may find new files.
        plugins: [
          {
            name: 'kept-modules',
            configureVitest: ({ experimental_defineCacheKeyGenerator }) =>
              experimental_defineCacheKeyGenerator(({ sourceCode }) =>
                sourceCode.includes('import.meta.glob') ? false : undefined,
              ),
          },
        ],
        test: {
          name: 'headless',
          experimental: { fsModuleCache: true },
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
