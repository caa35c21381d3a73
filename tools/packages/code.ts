import { resolve } from 'node:path';
import { build, type Rolldown } from 'vite';
import { FEATURES, PARTS } from '#host/program-files';
import { gapsFirst } from './gaps-first';
import { guardedFields } from './guard-fields';

const root = resolve(import.meta.dirname, '../..');

/** The program's scripts by path, as mini-game hosts take them: they reach each other by `require`. */
export async function buildCode(): Promise<Map<string, string>> {
  const { output } = (await build({
    configFile: false,
    root,
    logLevel: 'error',
    plugins: [guardedFields],
    build: {
      write: false,
      // The hosts still run on version 15, too; `guardedFields` makes up for it.
      target: 'safari16',
      modulePreload: false,
      rolldownOptions: {
        input: {
          game: resolve(root, 'src/mini-game.ts'),
          // The hosts run this when the part has come.
          [`${PARTS}/${FEATURES}/game`]: resolve(root, 'src/plug-features.ts'),
        },
        output: {
          format: 'cjs',
          entryFileNames: '[name].js',
          chunkFileNames: 'code/[name].js',
          codeSplitting: gapsFirst,
        },
      },
    },
  })) as Rolldown.RolldownOutput;
  return new Map(output.flatMap(file => (file.type === 'chunk' ? [[file.fileName, file.code]] : [])));
}
