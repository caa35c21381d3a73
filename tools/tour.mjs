// What players find behind the buttons of the home screen, on their phones: `node tools/tour.mjs 80 375x812` taps each as
// a player of level 80, takes pictures and names texts that are too small to read. A word behind the size takes only the
// buttons whose names contain it.
import { mkdirSync, rmSync } from 'node:fs';
import { startChromium } from './chromium.mjs';
import { serveSampleGame } from './tour/sample-game.mjs';

const [, , level = '30', size = '375x812', word = ''] = process.argv;
const [width, height] = size.split('x').map(Number);
const folder = `node_modules/.cache/tour/${level}-${size}`;
/** Milliseconds until a view has come and its pictures with it. */
const PAUSE = 1500;
/** How often nothing may lie over the home screen until no more comes; greetings after the login take their time. */
const QUIET = 3;
const GREETINGS = 20;

rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
const { server, remember } = await serveSampleGame(folder, Number(level));
const browser = await startChromium();
const context = await browser.newContext({ viewport: { width, height }, deviceScaleFactor: 2 });
const page = await context.newPage();
page.on('pageerror', error => console.log(`  ${error.stack}`));
page.on('console', message => message.type() === 'error' && console.log(`  ${message.text()}`));
await remember(context);

/** Calls a function of `tools/tour/ways.ts`. */
const ask = (name, ...values) =>
  page.evaluate(
    async ([name, values]) => (await import('/tools/tour/ways.ts'))[name](...values),
    [name, values],
  );

async function goHome(times = QUIET) {
  for (let quiet = 0; quiet < times; await page.waitForTimeout(150))
    quiet = (await ask('closeAll')) ? quiet + 1 : 0;
}

async function visit(way) {
  await goHome();
  for (const step of way) {
    let place = await ask('placeOf', step);
    if (!place) {
      await page.waitForTimeout(PAUSE / 5);
      place = await ask('placeOf', step);
    }
    if (!place) return console.log(`${way.join(' / ')}: not to be seen`);
    await page.mouse.click(place.x * width, place.y * height);
    await page.waitForTimeout(PAUSE);
    while (await ask('isViewComing')) await page.waitForTimeout(PAUSE / 5);
  }
  const file = `${folder}/${way.join('+').replaceAll(' ', '_')}.png`;
  await page.screenshot({ path: file });
  console.log([file, ...(await ask('tinyTexts', width))].join('\n    '));
  if (way.length > 1) return;
  const home = new Set(await homeWays);
  for (const next of await ask('ways')) if (!home.has(next)) await visit([...way, next]);
}

let homeWays;
try {
  await page.goto(server.resolvedUrls.local[0]);
  await page.addStyleTag({ content: 'vite-error-overlay { display: none }' });
  await page.waitForFunction(() => document.querySelector('canvas'));
  while (!(await ask('ways').catch(() => undefined))) await page.waitForTimeout(250);
  await goHome(GREETINGS);
  await page.screenshot({ path: `${folder}/home.png` });
  // On a busy machine a greeting may come later still.
  await goHome();
  homeWays = await ask('ways');
  for (const way of homeWays) if (way.includes(word)) await visit([way]);
} finally {
  await browser.close();
  await server.close();
}
process.exit();
