import { defineConfig, type TestProjectInlineConfiguration } from 'vitest/config';
import { writeOwnColumns } from './tools/tables/own-columns.ts';
import { pinBundles } from './tools/vite/bundles.ts';

/** Without a browser. */
const headless: TestProjectInlineConfiguration = {
  // Rewritten modules are kept from run to run, but for those whose patterns may find new files.
  plugins: [
    {
      name: 'kept-modules',
      configureVitest: ({ experimental_defineCacheKeyGenerator }) =>
        experimental_defineCacheKeyGenerator(({ sourceCode }) =>
          sourceCode.includes('import.meta.glob') ? false : undefined,
        ),
    },
    {
      name: 'pinned-bundles',
      configureVitest({ vitest }) {
        writeOwnColumns();
        if (!vitest.config.watch) pinBundles();
      },
    },
  ],
  test: {
    experimental: { fsModuleCache: true },
    // Only against tests that never end: some simulate hours, and a busy machine takes many times as long.
    testTimeout: 240_000,
    hookTimeout: 240_000,
    restoreMocks: true,
    unstubEnvs: true,
    unstubGlobals: true,
  },
};

export default defineConfig({
  test: {
    projects: [
      {
        // Each file with a program of its own, in which is only what it imports. These start first, as their project
        // comes first in the alphabet.
        ...headless,
        test: {
          ...headless.test,
          name: 'alone',
          include: ['{src,server,tools,tests}/**/*.alone.test.ts'],
        },
      },
      {
        // All others share one program, the whole game: loading it takes longer than most tests.
        ...headless,
        test: {
          ...headless.test,
          name: 'headless',
          include: ['{src,server,tools,tests}/**/*.test.ts'],
          exclude: ['**/*.alone.test.ts', 'tests/browser/**'],
          isolate: false,
          setupFiles: ['tests/setup.ts'],
        },
      },
      {
        // Against the built site: `vite build` comes first.
        test: {
          name: 'browser',
          include: ['tests/browser/**/*.test.ts'],
          testTimeout: 240_000,
          hookTimeout: 240_000,
          // After the others, as it needs time for each frame; and few browsers at once.
          sequence: { groupOrder: 1 },
          maxWorkers: 4,
        },
      },
    ],
  },
});
