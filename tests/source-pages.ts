import type { Page } from 'playwright-core';
import { createServer, type Plugin, type ViteDevServer } from 'vite';
import { startChromium } from '../tools/chromium.mjs';

export interface SourcePages {
  /** `run` calls a function that a source file exports, such as "/tests/bench/painter/rows.ts", with plain values. */
  open(address?: string): Promise<{
    page: Page;
    run(file: string, name: string, ...values: unknown[]): Promise<unknown>;
  }>;
  close(): Promise<void>;
}

/** Runs parts of the sources in Chromium, in an empty page without the game unless another is asked for. */
export async function startSourcePages(plugins: readonly Plugin[] = []): Promise<SourcePages> {
  const server = await createServer({
    root: `${import.meta.dirname}/..`,
    configFile: false,
    logLevel: 'error',
    cacheDir: 'node_modules/.cache/source-pages',
    server: { host: '127.0.0.1', port: 0, watch: null, hmr: false },
    plugins: [{ name: 'empty-page', configureServer: serveEmptyPage }, ...plugins],
    optimizeDeps: {
      include: [
        'pixi.js',
        'pixi.js/unsafe-eval',
        'pixi.js/webworker',
        '@pixi/layout',
        'protobufjs/minimal.js',
      ],
      noDiscovery: true,
    },
  });
  await server.listen();
  // So pages can measure their memory.
  const browser = await startChromium('--js-flags=--expose-gc', '--enable-precise-memory-info');
  return {
    async open(address = 'empty') {
      const page = await browser.newPage({ viewport: { width: 750, height: 1334 } });
      await page.goto(`${server.resolvedUrls!.local[0]}${address}`);
      return {
        page,
        // As text: the code of this file is made for Node.
        run: (file, name, ...values) =>
          page.evaluate(`import('${file}').then(source => source.${name}(...${JSON.stringify(values)}))`),
      };
    },
    async close() {
      await browser.close();
      await server.close();
    },
  };
}

function serveEmptyPage({ middlewares }: ViteDevServer): void {
  middlewares.use('/empty', (_, response) => {
    response.end('<!doctype html><body style="margin:0">');
  });
}
