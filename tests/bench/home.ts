/*
 * Builds the game, serves it together with its game server, and times repeated starts of a saved
 * player in a real browser. Each start yields the time to the first canvas, the time until the
 * home screen answers a tap, and the picture memory. The sizes of all shipped sheets are added for
 * comparison.
 */
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { build, preview } from 'vite';
import { gameServerPlugin } from '#server/vite-plugin';
import type { Probe } from '../../src/debug/probe';
import { startChromium } from '../../tools/chromium.mjs';
import { ACCOUNT, saveSamplePlayer } from '../../tools/tour/sample-player';
import { shippedBundles } from '../../tools/vite/bundles';
import { gameBundles } from '../../tools/vite/plugin';

const FOLDER = 'node_modules/.cache/bench';
const PLAYERS = `${FOLDER}/home-players.json`;
const LEVEL = 80;
const STARTS = 5;
/** Milliseconds after which all pictures of the home screen have come. */
const SETTLED = 2000;
/** Of a pixel. */
const BYTES = 4;
/** Where a PNG file has its width; the height follows. */
const WIDTH = 16;

/** What a player who comes back waits for, and the pictures that are in memory by then. */
export async function benchHome() {
  saveSamplePlayer(PLAYERS, LEVEL);
  const outDir = resolve(FOLDER, 'site');
  await build({
    configFile: false,
    logLevel: 'error',
    plugins: [gameBundles()],
    build: { outDir, emptyOutDir: true },
  });
  // Port 0 lets the system choose a free one, so the address is read from `resolvedUrls` below.
  const site = await preview({
    configFile: false,
    logLevel: 'error',
    build: { outDir },
    plugins: [gameServerPlugin({ path: PLAYERS })],
    preview: { host: '127.0.0.1', port: 0 },
  });
  const browser = await startChromium();
  try {
    const context = await browser.newContext({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2 });
    // Runs at every navigation before the page's own scripts, so the game finds these entries as
    // soon as it looks.
    await context.addInitScript(account => {
      localStorage.setItem('test_login_guest', `${account} ${account}`);
      localStorage.setItem('agree_game_user_link', '1');
      localStorage.setItem('skip_new_player_guide', '1');
    }, ACCOUNT);
    const page = await context.newPage();
    const starts = [];
    // One after another in the same page, so that starts don't compete and later ones may profit
    // from the browser's cache. The smallest time counts, as the least disturbed.
    for (let i = 0; i < STARTS; i++) starts.push(await start(page, `${site.resolvedUrls!.local[0]}?probe`));
    const best = (times: number[]) => Math.min(...times);
    return {
      program: best(starts.map(({ program }) => program)),
      home: best(starts.map(({ home }) => home)),
      pictures: starts[0]!.pictures,
      all: await allSheets(),
    };
  } finally {
    await browser.close();
    await site.close();
  }
}

async function start(page: Page, address: string) {
  const begun = performance.now();
  const since = () => performance.now() - begun;
  // Goes on as soon as the response arrives; waiting for the load event could hide a canvas that
  // came earlier.
  await page.goto(address, { waitUntil: 'commit' });
  await page.waitForFunction(() => document.querySelector('canvas'));
  const program = since();
  // It answers once a tap opens something.
  await tap(page, '自动开箱');
  await page.waitForFunction(() => (globalThis as { probe?: Probe }).probe?.placeOf('equip_auto'));
  const home = since();
  // Both times are already taken, so this wait adds nothing to them.
  await page.waitForTimeout(SETTLED);
  const { pages, pixels } = await page.evaluate(() => (globalThis as { probe?: Probe }).probe!.pictures);
  // Counts pictures as uncompressed: a sheet of 2048 by 2048 takes 2048 * 2048 * 4 bytes, about
  // 16.8 megabytes, however small its file.
  return { program, home, pictures: { sheets: pages, megabytes: (pixels * BYTES) / 1e6 } };
}

async function tap(page: Page, path: string): Promise<void> {
  const found = await page.waitForFunction(
    path => (globalThis as { probe?: Probe }).probe?.placeOf(path),
    path,
  );
  const { x, y } = (await found.jsonValue())!;
  const { width, height } = page.viewportSize()!;
  // The probe gives places as shares of the viewport: 0.5 across a width of 375 is a click at
  // 187.5.
  await page.mouse.click(x * width, y * height);
}

/** Those of the whole game. */
async function allSheets() {
  const { binaries } = await shippedBundles();
  const sheets = Object.entries(binaries).flatMap(([file, png]) => (file.endsWith('.png') ? [png] : []));
  // PNG stores both sizes as big-endian 32-bit numbers, so the header is enough and no picture has
  // to be decoded.
  const pixels = sheets.map(png => png.readUInt32BE(WIDTH) * png.readUInt32BE(WIDTH + 4));
  return { sheets: sheets.length, megabytes: (pixels.reduce((sum, each) => sum + each, 0) * BYTES) / 1e6 };
}
