// Makes the bundles of the game and writes them into the file that it is given. The tools share code and classes with
// the game, so all of it is first put into one program: that takes a tenth of the time of loading a thousand modules.
import { createHash } from 'node:crypto';
import { linkSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { serialize } from 'node:v8';
import { build, createServer, createServerModuleRunner } from 'vite';
import { ownFolders } from './own-folders.mjs';

const root = resolve(import.meta.dirname, '../..');
const entry = `${import.meta.dirname}/assemble.ts`;
const [target] = process.argv.slice(2);
/** Others may be making the same: each has names of its own, and what is whole gets those that all know. */
const own = `${target}.${process.pid}`;
const folder = `${own}.program`;

async function loadProgram() {
  await build({
    configFile: false,
    root,
    logLevel: 'silent',
    plugins: [ownFolders],
    build: {
      ssr: entry,
      outDir: folder,
      minify: false,
      rollupOptions: {
        output: {
          entryFileNames: 'assemble.mjs',
          chunkFileNames: '[name].mjs',
          // What makes the bundles lies apart from the classes that markup names.
          codeSplitting: {
            groups: [
              { name: 'tools', test: /[\\/]tools[\\/]/, priority: 1 },
              { name: 'classes', test: /./ },
            ],
          },
        },
      },
    },
  });
  const program = await import(`${folder}/assemble.mjs`);
  return { ...program, code: readFileSync(`${folder}/assemble.mjs`, 'utf8') };
}

/** A file in the making keeps the program from being put together; module by module it alone is left out. */
async function loadModules() {
  const server = await createServer({
    configFile: false,
    root,
    appType: 'custom',
    logLevel: 'silent',
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, watch: null, hmr: false, ws: false },
  });
  return createServerModuleRunner(server.environments.ssr).import(entry);
}

function keepAs(name) {
  try {
    linkSync(own, name);
  } catch (error) {
    // Another process was faster, with the same bundles.
    if (error.code !== 'EEXIST') throw error;
  }
}

try {
  const { assemble, inputs, code = String(Date.now()) } = await loadProgram().catch(loadModules);
  const key = createHash('sha256')
    .update(code)
    .update(await inputs())
    .digest('hex');
  // The same bundles may have been made before a change that did not matter to them.
  const known = `${dirname(target)}/same-${key}`;
  try {
    linkSync(known, own);
  } catch {
    writeFileSync(own, serialize(await assemble()));
  }
  const now = new Date();
  utimesSync(own, now, now);
  keepAs(known);
  keepAs(target);
} finally {
  for (const path of [folder, own]) rmSync(path, { recursive: true, force: true });
}
// The server of `loadModules` would keep the process alive.
process.exit();
