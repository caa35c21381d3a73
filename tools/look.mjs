// Pictures of views as players see them, and what is wrong with their layout: `node tools/look.mjs view/rewardView ...`
// opens each with its sample data at three sizes of the screen. Without a path it takes all views that have a sample.
import { mkdirSync } from 'node:fs';
import { createServer } from 'vite';
import { startChromium } from './chromium.mjs';

const SIZES = [
  [750, 1334],
  [750, 1624],
  [768, 1024],
];
const folder = 'node_modules/.cache/looks';

// Whoever edits a file meanwhile must not reload the page.
const server = await createServer({
  logLevel: 'error',
  server: { host: '127.0.0.1', port: 0, hmr: false, watch: null },
});
await server.listen();
const browser = await startChromium();
mkdirSync(folder, { recursive: true });
let count = 0;

async function lookAt(page, path, [width, height]) {
  await page.setViewportSize({ width, height });
  const faults = await page.evaluate(async path => {
    await globalThis.look.open(path);
    // Pictures come, and what moves in comes to rest.
    await new Promise(resolve => setTimeout(resolve, 900));
    for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
    return globalThis.look.faults();
  }, path);
  const file = `${folder}/${path.replaceAll('/', '-') || 'home'}-${width}x${height}.png`;
  await page.screenshot({ path: file });
  console.log([file, ...faults].join('\n    '));
  count += faults.length;
}

try {
  const page = await browser.newPage();
  page.on('pageerror', error => console.log(`  ${error.stack}`));
  page.on('console', message => message.type() === 'error' && console.log(`  ${message.text()}`));
  await page.goto(`${server.resolvedUrls.local[0]}?view`);
  // What is faulty elsewhere has been printed, and must not cover the views.
  await page.addStyleTag({ content: 'vite-error-overlay { display: none }' });
  await page.waitForFunction(() => globalThis.look?.isReady, undefined, { timeout: 120_000 });
  const [, , ...asked] = process.argv;
  const paths = asked.length > 0 ? asked : await page.evaluate(() => globalThis.look.paths);
  for (const path of paths) for (const size of SIZES) await lookAt(page, path, size);
} finally {
  await browser.close();
  await server.close();
}
console.log(`${count} faults`);
process.exit(count > 0 ? 1 : 0);
