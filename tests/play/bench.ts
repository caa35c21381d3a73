import { onTestFinished } from 'vitest';
import { application } from '#engine/application';
import { setBundleSource } from '#engine/bundle-source';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { EditBox } from '#engine/ui/edit-box';
import type { Fault, Place } from '#server/connection/faults';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { startServerInProcess } from '#server/testing/in-process';
import { useClock } from '#startup/clock';
import { useTimers } from '#startup/connection/timers';
import { cvSdk } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import type { FunctionOpenId } from '#state/public-def/functions';
import { AGREED } from '#ui/start/areas';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { startClient } from '../../src/client';
import { findShown, textOf } from '../../src/debug/shown';
import '../../src/plug-features';
import { gameBundles } from '../game-bundles';
import { ErrorLog } from './console';
import { hide, isDevicePluggedIn, type Memory, show, startDevice, useDevice } from './device';
import { lift, moveFinger, nodeOf, press, type Target } from './screen';
import { unlock } from './unlock';

/** Here, as a test would run out of time. */
const bundles = await gameBundles();

/** Seconds. */
const FRAME = 1 / 30;

export interface PlayOptions {
  /** The same seed and the same taps give the same game. */
  seed?: number;
  /** The server's time at the start, such as "saturday 19:55". */
  at?: string;
  /** What goes wrong from the start on; more can be planned at `play.server.faults`. */
  faults?: readonly [place: Place, fault: Fault, times?: number][];
  /** Files of bundles that cannot be had. */
  missing?: RegExp;
  /** Files that are on their way until the test sets `play.slow` anew. */
  slow?: RegExp;
  /** Errors that belong to the test; any other fails it. */
  errors?: RegExp;
  /** What stands behind the "?" of the page's address. */
  query?: Record<string, string>;
  /** Pixels. */
  size?: readonly [width: number, height: number];
}

const turn = () => new Promise<void>(resolve => setImmediate(resolve));

/** The whole client with its server in one process. Time passes only in `run`, `tap` and `drag`. */
export class Play {
  readonly #process;
  readonly #errors: ErrorLog;
  readonly #memory: Memory = new Map();
  readonly #query: Record<string, string>;
  missing: RegExp | undefined;
  slow: RegExp | undefined;

  constructor(options: PlayOptions) {
    const { seed = 1, at, faults = [], missing, slow, errors, query = {}, size = [750, 1334] } = options;
    this.missing = missing;
    this.slow = slow;
    // Whoever still waits for a file would wait on in the next test.
    onTestFinished(() => {
      this.slow = undefined;
    });
    this.#query = query;
    this.#errors = new ErrorLog(errors);
    this.#process = startServerInProcess({ seed, at });
    for (const fault of faults) this.server.faults.plan(...fault);
    const { clock, network } = this.#process;
    useDevice({ memory: this.#memory, network, query: this.#query });
    useClock(clock.device);
    useTimers(clock.device);
    const random = new Random(seed);
    application.random = () => random.next();
    screen.resize(...size);
  }

  get server() {
    return this.#process.server;
  }

  get clock() {
    return this.#process.clock;
  }

  /** What the device keeps. */
  get memory(): Memory {
    return this.#memory;
  }

  /** All that the program has logged as errors. */
  get errors(): readonly string[] {
    return this.#errors.all;
  }

  /** As the server knows him. */
  get player(): Player {
    const player = this.server.players.list.find(player => this.server.sessionOf(player));
    if (!player) throw new Error('nobody is logged in');
    return player;
  }

  /** Opens the page, also a second time: then nothing is left but what the device keeps. */
  async open(): Promise<void> {
    const isStarted = isDevicePluggedIn();
    if (!isStarted) startDevice();
    this.#provideBundles();
    const opening = isStarted ? this.#reopen() : startClient(Promise.resolve());
    await this.wait(opening);
  }

  /** Opens the page again and waits for the home screen. */
  async reload(): Promise<void> {
    await this.open();
    await this.until(() => this.views().length > 0, 'the home screen shows');
    await this.run(0.5);
  }

  /** Takes the player so far that a function is open to him, from the next `reload` on. */
  unlock(functionId: FunctionOpenId): void {
    unlock(this.player, functionId);
  }

  /** Something comes to the player while he plays. What he has from the next `reload` on stands in `player.items`. */
  async give(itemId: number, amount: number): Promise<void> {
    void playerData.bag.resultData(giveAll(this.player, [[itemId, amount]]));
    await this.run(0.2);
  }

  /** Frames, and between them all that was under way: answers, loads, timers. */
  async run(seconds: number): Promise<void> {
    for (let i = 0; i < Math.max(1, Math.round(seconds / FRAME)); i++) {
      this.clock.advance(FRAME * 1000);
      await turn();
      // Timers without a delay don't wait for the next frame.
      this.clock.advance(0);
      await turn();
      game.step(FRAME);
      await turn();
      this.#errors.check();
    }
  }

  /** At most `seconds`. */
  async until(condition: () => boolean, what: string, seconds = 20): Promise<void> {
    for (let left = seconds; !condition(); left -= FRAME) {
      if (left <= 0)
        throw new Error(
          `after ${seconds} s it is still not true that ${what}; open: ${this.views().join(', ')}`,
        );
      await this.run(FRAME);
    }
  }

  /** What comes of something under way, such as a load. */
  async wait<T>(outcome: Promise<T>): Promise<T> {
    let isHere = false;
    const settle = () => {
      isHere = true;
    };
    outcome.then(settle, settle);
    await this.until(() => isHere, 'it has an outcome');
    return outcome;
  }

  find(path: string): Node | undefined {
    return findShown(path);
  }

  text(target: Target): string {
    const texts: string[] = [];
    nodeOf(target).walk(node => void (textOf(node) && texts.push(textOf(node))));
    return texts.join(' ');
  }

  /** Once no view is on its way any more; then lets some time pass for what comes of it. */
  async tap(target: Target, seconds = 2 * FRAME): Promise<void> {
    await this.until(() => !viewManage.isViewComing, 'the view shows');
    const { x, y } = press(target);
    await this.run(FRAME);
    lift(x, y);
    await this.run(seconds);
  }

  async type(target: Target, text: string): Promise<void> {
    await this.tap(target);
    const box = nodeOf(target).getComponentInChildren(EditBox);
    if (!box?.editing) throw new Error(`nobody can type into ${nodeOf(target).name}`);
    box.typed(text);
    box.finish();
  }

  /** Moves a finger from the middle of the target, to the right and up. */
  async drag(target: Target, right: number, up: number, seconds = 0.3): Promise<void> {
    const { x, y } = press(target);
    const steps = Math.ceil(seconds / FRAME);
    for (let i = 1; i <= steps; i++) {
      moveFinger(x + (right * i) / steps, y + (up * i) / steps);
      await this.run(FRAME);
    }
    lift(x + right, y + up);
    await this.run(FRAME);
  }

  /** Names of the open views, the home view first. */
  views(): string[] {
    const nodes = [...viewManage.layer0.children, ...viewManage.layer1.children];
    return nodes.filter(node => node.getComponent(ViewObject)).map(({ name }) => name);
  }

  hide(): void {
    hide();
  }

  show(): void {
    show();
  }

  #provideBundles(): void {
    setBundleSource({
      ...bundles,
      json: async file => {
        if (this.missing?.test(file)) throw new Error(`no way to ${file}`);
        while (this.slow?.test(file)) await turn();
        return bundles.json(file);
      },
    });
  }

  async #reopen(): Promise<boolean> {
    cvSdk.peApi.userData = undefined;
    await playerData.restart();
    return true;
  }
}

/** The page has just been opened by somebody new. */
export async function openPage(options: PlayOptions = {}): Promise<Play> {
  const play = new Play(options);
  await play.open();
  return play;
}

/** A player who knows the game stands at the home screen. */
export async function startPlay(options: PlayOptions = {}): Promise<Play> {
  const play = new Play(options);
  play.memory.set(AGREED, '1');
  play.memory.set('skip_new_player_guide', '1');
  // Nobody looks away while a test runs for hours.
  play.memory.set('set_perform', '0');
  // He has asked not to be reminded of the pond.
  play.memory.set('fishing_preview_no_tips_end_time', String(Number.MAX_SAFE_INTEGER));
  // Activities that show themselves once on a device have done so.
  play.memory.set('AutoOpenActivity', JSON.stringify(Object.values(ACTIVITY_MODE_TYPE)));
  await play.open();
  await play.until(() => play.views().length > 0, 'the home screen shows');
  // The first week is over, whose sign-in would open before anything that a walk waits for.
  const days = () => Object.fromEntries(Array.from({ length: 7 }, (_, day) => [day, 2]));
  Object.assign(play.player, { firstDays: { days: days(), last: 0 } });
  playerData.sevenSign = days();
  return play;
}
