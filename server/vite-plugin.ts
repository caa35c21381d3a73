import { resolve } from 'node:path';
import { type Plugin, type PreviewServer, runnerImport, type ViteDevServer } from 'vite';
import type { Attachment } from './connection/attach';

const SAVED = 'node_modules/.cache/server/players.json';
/** To an address that has no name the client adds the port 3001, here as the beginning of the path. */
const WEB_PATHS = ['/web_server', '/3001'];

/**
 * The game's servers, beside the page that Vite serves: they take the connections under /game_server/ and the posts
 * under /web_server/. When one of their files changes they start anew; the players keep what they have.
 */
export function gameServerPlugin({ path = SAVED } = {}): Plugin {
  let running: Promise<Attachment | undefined> = Promise.resolve(undefined);
  let files = new Set<string>();
  /** Only for the first start: later ones go on from there. */
  let at = process.env.AT;

  const start = async (before: Attachment | undefined) => {
    const entry = `${import.meta.dirname}/connection/attach.ts`;
    const { module, dependencies } = await runnerImport<typeof import('./connection/attach')>(entry, {
      configFile: false,
    });
    files = new Set(dependencies.map(file => resolve(file)));
    before?.close();
    const attachment = module.startAttached(path, at);
    at = undefined;
    return attachment;
  };

  /** The page is served once the game's servers stand: the first visitor must not wait for them in vain. */
  const serve = async ({ config, httpServer, middlewares, ...server }: ViteDevServer | PreviewServer) => {
    // Faulty code leaves the last good server running.
    const restart = () => {
      running = running.then(before =>
        start(before).catch(error => {
          config.logger.error(`game server: ${error instanceof Error ? error.stack : error}`);
          return before;
        }),
      );
    };
    restart();
    if ('watcher' in server) {
      server.watcher.on('change', file => {
        if (files.has(resolve(file))) restart();
      });
    }
    httpServer?.on('upgrade', async (request, socket, head) =>
      (await running)?.upgrade(request, socket, head),
    );
    httpServer?.on('close', async () => (await running)?.close());
    for (const path of WEB_PATHS) {
      middlewares.use(path, async (request, response) => (await running)?.answer(request, response));
    }
    await running;
  };

  return { name: 'game-server', configureServer: serve, configurePreviewServer: serve };
}
