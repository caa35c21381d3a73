/*
 * Brings the bundles into Vite in two ways. A build emits the shipped files and stops if there is
 * any fault; the dev server instead holds a promise of the latest files, which requests await. A
 * relevant change on disk replaces that promise, after a pause, by one that waits for its
 * predecessor, so builds run one after another and the newest result stays.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, relative } from 'node:path';
import type { Plugin, ViteDevServer } from 'vite';
import { writeOwnColumns } from '../tables/own-columns.ts';
import type { BundleFiles } from './bundle-writer';
import { buildBundles, shippedBundles } from './bundles.ts';

const root = `${import.meta.dirname}/../..`;

const types: Record<string, string> = {
  '.json': 'application/json',
  '.png': 'image/png',
  '.wav': 'audio/wav',
  '.mp3': 'audio/mpeg',
};

/** What bundles are made of; the classes of the game are what markup is checked against. */
const SOURCES = /^(assets|src|tools)[\\/]/;

/** A write of an editor comes as several changes. */
const PAUSE = 100;

/** Serves the bundles of the game under "bundles/", made anew when something changes, and puts them into the build. */
export function gameBundles(): Plugin {
  return {
    name: 'game-bundles',
    buildStart: () => writeOwnColumns(),
    async generateBundle() {
      const { texts, binaries, faults } = await shippedBundles();
      if (faults.length > 0) this.error(faults.join('\n'));
      for (const [file, source] of Object.entries({ ...texts, ...binaries })) {
        // `fileName` keeps the name as it is, whereas `name` would let Vite add a hash, and the
        // index files refer to these names.
        this.emitFile({ type: 'asset', fileName: `bundles/${file}`, source });
      }
    },
    configureServer(server) {
      const bundles = new LiveBundles(server);
      server.watcher.add(['assets', 'tools'].map(folder => `${root}/${folder}`));
      server.watcher.on('all', (_, file) => {
        if (SOURCES.test(relative(root, file))) bundles.changed();
      });
      // The server strips this prefix from `url`, so `answer` gets "/resources/index.json".
      server.middlewares.use(`${server.config.base}bundles`, (request, response) =>
        bundles.answer(request, response),
      );
    },
  };
}

class LiveBundles {
  #files: Promise<BundleFiles>;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(readonly server: ViteDevServer) {
    this.#files = this.#build();
  }

  changed(): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => {
      this.#files = this.#remake(this.#files);
    }, PAUSE);
  }

  async answer({ url = '' }: IncomingMessage, response: ServerResponse): Promise<void> {
    // Turns "/main/index.json?t=1" into "main/index.json"; the query goes before decoding, so an
    // encoded question mark stays part of the name.
    const file = decodeURIComponent(url.replace(/^\/|\?.*$/g, ''));
    const { texts, binaries } = await this.#files;
    const content = texts[file] ?? binaries[file];
    response.statusCode = content === undefined ? 404 : 200;
    response.setHeader('Content-Type', types[extname(file)] ?? 'text/plain');
    response.end(content ?? `no file ${file}`);
  }

  /** The page gets what it asks for meanwhile when the new files are there. */
  async #remake(last: Promise<BundleFiles>): Promise<BundleFiles> {
    const { texts } = await last;
    const files = await this.#build();
    // Texts suffice: names carry a hash of the content, so a new picture or sound changes the
    // index that lists it.
    const isNew = JSON.stringify(texts) !== JSON.stringify(files.texts);
    if (isNew && files.faults.length === 0) this.server.ws.send({ type: 'full-reload' });
    return files;
  }

  async #build(): Promise<BundleFiles> {
    // A failed build becomes a fault without files: requests get 404, and the next `#remake` can
    // still await this promise and try again.
    const files = await buildBundles().catch(
      (error): BundleFiles => ({
        texts: {},
        binaries: {},
        first: [],
        faults: [error.stack ?? String(error)],
      }),
    );
    const message = files.faults.join('\n');
    if (message) {
      this.server.config.logger.error(message);
      this.server.ws.send({ type: 'error', err: { message, stack: '' } });
    }
    return files;
  }
}
