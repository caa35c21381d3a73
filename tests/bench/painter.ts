import { execFileSync } from 'node:child_process';
import { chromium } from 'playwright-core';
import { createServer, type ViteDevServer } from 'vite';

const FLAGS = [
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-first-run',
  '--js-flags=--expose-gc',
  '--enable-precise-memory-info',
];

/** Runs the functions of `painter/` in Chromium, each in a page of its own. */
export async function benchPainter() {
  const server = await createServer({
    root: `${import.meta.dirname}/../..`,
    configFile: false,
    logLevel: 'error',
    cacheDir: 'node_modules/.cache/bench-pages',
    server: { host: '127.0.0.1', port: 0, watch: null, hmr: false },
    plugins: [{ name: 'empty-page', configureServer: serveEmptyPage }],
    optimizeDeps: { include: ['pixi.js', 'pixi.js/unsafe-eval', '@pixi/layout'], noDiscovery: true },
  });
  await server.listen();
  const executablePath =
    process.env.CHROMIUM ?? execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim();
  const browser = await chromium.launch({ executablePath, args: FLAGS });

  async function run<Scene extends () => unknown>(
    file: string,
    name: string,
  ): Promise<Awaited<ReturnType<Scene>>> {
    const page = await browser.newPage();
    page.on('pageerror', error => console.error(error));
    await page.goto(`${server.resolvedUrls!.local[0]}empty`);
    // As text: the code of this file is made for Node.
    const result = await page.evaluate(
      `import('/tests/bench/painter/${file}.ts').then(scene => scene.${name}())`,
    );
    await page.close();
    return result as Awaited<ReturnType<Scene>>;
  }

  try {
    return {
      sprites: await run<typeof import('./painter/sprites').sprites>('sprites', 'sprites'),
      stillTree: await run<typeof import('./painter/still-tree').stillTree>('still-tree', 'stillTree'),
      rows: await run<typeof import('./painter/rows').rows>('rows', 'rows'),
      labels: await run<typeof import('./painter/labels').labels>('labels', 'labels'),
    };
  } finally {
    await browser.close();
    await server.close();
  }
}

function serveEmptyPage({ middlewares }: ViteDevServer): void {
  middlewares.use('/empty', (_, response) => {
    response.end('<!doctype html><body>');
  });
}
