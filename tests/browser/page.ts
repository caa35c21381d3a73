import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { type PreviewServer, preview } from 'vite';
import { afterAll, beforeAll, onTestFinished } from 'vitest';
import { gameServerPlugin } from '../../server/vite-plugin';
import type { Probe } from '../../src/debug/probe';
import { startChromium } from '../../tools/chromium.mjs';
import { OLD_ENGINE } from '../hosts/old-engine';

const root = join(import.meta.dirname, '../..');
const screenshots = join(root, 'node_modules/.cache/screenshots');

/** As strict as the mini-game hosts: above all, no scripts from strings. */
const POLICY = [
  "default-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob:",
  "worker-src 'self' blob:",
  "connect-src 'self' ws:",
].join('; ');

/** Milliseconds. */
const PATIENCE = 15_000;

export interface Site {
  /**
   * Opens the game on a device of its own, with nothing stored, or as somebody who has played there before: `account` is
   * his name and his password. What the game reports fails the test.
   */
  openGame(options?: {
    width?: number;
    height?: number;
    account?: string;
    isOld?: boolean;
  }): Promise<GamePage>;
}

/** The built site with the game's server behind it, for the tests of one file. `fill` writes who has played there. */
export function startSite(fill?: (players: string) => void): Site {
  let server: PreviewServer;
  let browser: Browser;
  const folder = mkdtempSync(join(tmpdir(), 'game-site-'));
  const players = join(folder, 'players.json');

  beforeAll(async () => {
    fill?.(players);
    server = await preview({
      root,
      configFile: false,
      logLevel: 'error',
      plugins: [gameServerPlugin({ path: players })],
      preview: { host: '127.0.0.1', port: 0, headers: { 'Content-Security-Policy': POLICY } },
    });
    // Everybody has a microphone that hears a beep each second.
    browser = await startChromium('--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream');
  });

  afterAll(async () => {
    await browser?.close();
    await server?.close();
    rmSync(folder, { recursive: true, force: true });
  });

  return {
    async openGame({ width = 750, height = 1334, account, isOld = false } = {}) {
      const context = await browser.newContext({ viewport: { width, height } });
      if (account) await context.addInitScript(remember, account);
      if (isOld) await context.addInitScript(OLD_ENGINE);
      const page = await context.newPage();
      const errors: string[] = [];
      page.on('pageerror', error => errors.push(error.stack ?? error.message));
      page.on('console', message => void (message.type() === 'error' && errors.push(message.text())));
      onTestFinished(async () => {
        await context.close();
        if (errors.length > 0) throw new Error(`the game reported:\n${errors.join('\n')}`);
      });
      const game = new GamePage(page, `${server.resolvedUrls!.local[0]}?probe`);
      await game.open();
      return game;
    },
  };
}

/** What the device of a returning player keeps. */
function remember(account: string): void {
  localStorage.setItem('test_login_guest', `${account} ${account}`);
  localStorage.setItem('agree_game_user_link', '1');
  localStorage.setItem('skip_new_player_guide', '1');
}

/** The game in a browser, seen and touched as a player would. Paths are those of `findShown`. */
export class GamePage {
  constructor(
    readonly page: Page,
    readonly address: string,
  ) {}

  /** Also a second time, as after closing the page. */
  async open(): Promise<void> {
    await this.page.goto(this.address, { waitUntil: 'commit' });
  }

  /** Waits until the thing shows, and says where, in pixels of the page. */
  async placeOf(path: string): Promise<{ x: number; y: number }> {
    const place = await this.#look(path, PATIENCE);
    if (!place) throw new Error(`"${path}" does not show`);
    return place;
  }

  async #look(path: string, patience: number): Promise<{ x: number; y: number } | null> {
    const place = await this.page.evaluate(
      ([path, patience]) =>
        new Promise<{ x: number; y: number } | null>(resolve => {
          const end = performance.now() + patience;
          const look = () => {
            const { probe } = globalThis as { probe?: Probe };
            const place = probe?.placeOf(path) ?? null;
            if (place || performance.now() > end) resolve(place);
            else requestAnimationFrame(look);
          };
          look();
        }),
      [path, patience] as const,
    );
    if (!place) return null;
    const canvas = await this.page.locator('canvas').first().boundingBox();
    if (!canvas) throw new Error('there is no canvas');
    return { x: canvas.x + place.x * canvas.width, y: canvas.y + place.y * canvas.height };
  }

  async tap(path: string): Promise<void> {
    const { x, y } = await this.placeOf(path);
    await this.page.mouse.click(x, y);
  }

  /** Taps until the other thing shows: what is still coming in takes no taps. */
  async tapFor(path: string, wanted: string): Promise<void> {
    await this.placeOf(path);
    for (const end = Date.now() + PATIENCE; Date.now() < end; ) {
      await this.tapIfShown(path);
      if (await this.#look(wanted, PATIENCE / 5)) return;
    }
    throw new Error(`after "${path}" no "${wanted}" shows`);
  }

  /** Holds it until the other thing has shown for a while. */
  async hold(path: string, wanted: string, milliseconds: number): Promise<void> {
    const { x, y } = await this.placeOf(path);
    await this.page.mouse.move(x, y);
    await this.page.mouse.down();
    await this.placeOf(wanted);
    await this.page.waitForTimeout(milliseconds);
    await this.page.mouse.up();
  }

  async type(path: string, text: string): Promise<void> {
    await this.tap(path);
    await this.page.keyboard.insertText(text);
  }

  /** For what may go by itself at any moment. */
  async tapIfShown(path: string): Promise<void> {
    const place = await this.#look(path, 0);
    if (place) await this.page.mouse.click(place.x, place.y);
  }

  shows(path: string): Promise<boolean> {
    return this.page.evaluate(path => !!(globalThis as { probe?: Probe }).probe?.placeOf(path), path);
  }

  text(path: string): Promise<string> {
    return this.page.evaluate(path => (globalThis as { probe?: Probe }).probe?.textOf(path) ?? '', path);
  }

  /** From now on, until `frames` tells what came of it. */
  async watchFrames(): Promise<void> {
    await this.page.evaluate(() => {
      const { requestAnimationFrame } = window;
      /** Milliseconds by the time of the frame: several callbacks may share one. */
      const work = new Map<number, number>();
      window.requestAnimationFrame = callback =>
        requestAnimationFrame.call(window, time => {
          const start = performance.now();
          callback(time);
          work.set(time, (work.get(time) ?? 0) + performance.now() - start);
        });
      Object.assign(window, { frames: work });
    });
  }

  /** How many came in a second, and our own work in the median one: what the graphics take comes after it. */
  async frames(): Promise<{ rate: number; work: number }> {
    const frames = await this.page.evaluate(() => [
      ...(window as unknown as { frames: Map<number, number> }).frames,
    ]);
    const seconds = (frames.at(-1)![0] - frames[0]![0]) / 1000;
    const work = frames.map(([, work]) => work).sort((a, b) => a - b);
    return { rate: frames.length / seconds, work: work[work.length >> 1]! };
  }

  /** For the eye; kept in the cache of the packages. */
  async keepScreenshot(name: string): Promise<void> {
    mkdirSync(screenshots, { recursive: true });
    await this.page.screenshot({ path: join(screenshots, `${name}.png`) });
  }
}
