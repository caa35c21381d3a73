import { basename, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'vite';
import { ownFolders } from '../../tools/vite/own-folders.mjs';

const OUT = 'node_modules/.bench';

/** The module as the build ships it. Loaded file by file, each call from one to another would take a detour. */
export async function built<Module>(path: string): Promise<Module> {
  await build({
    configFile: false,
    logLevel: 'error',
    plugins: [ownFolders],
    build: { ssr: path, outDir: OUT },
  });
  const file = pathToFileURL(resolve(OUT, `${basename(path, '.ts')}.js`)).href;
  return import(/* @vite-ignore */ file);
}
