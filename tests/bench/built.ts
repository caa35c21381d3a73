import { basename, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'vite';

/** As deep as the folders of our tools, which look for their files from where they are. */
const OUT = 'node_modules/.bench';

/** The module as the build ships it. Loaded file by file, each call from one to another would take a detour. */
export async function built<Module>(path: string): Promise<Module> {
  await build({ configFile: false, logLevel: 'error', build: { ssr: path, outDir: OUT } });
  const file = pathToFileURL(resolve(OUT, `${basename(path, '.ts')}.js`)).href;
  return import(/* @vite-ignore */ file);
}
