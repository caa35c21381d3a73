import { expect, test } from 'vitest';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { touches } from '#engine/touch';
import { Pressable } from '#engine/ui/pressable';
import type { Fault } from '#server/connection/faults';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { CHOSEN_SERVER } from '#ui/start/areas';
import { viewManage } from '#ui/views/view-manage';
import { middleOf } from '../../src/debug/shown';
import { expectAgreement } from '../play/agreement';
import { type Play, startPlay } from '../play/bench';
import { pathOf } from '../play/screen';
import { unlockAll } from '../play/unlock';
import { whatIsThere } from '../play/what-is-there';

// Somebody who taps whatever he sees, sometimes twice or with two thumbs, while answers are lost, late or refused:
//
//     TAPS=5000 LEVEL=30 SEED=1 npx vitest run tests/pace/random-taps
//
// prints each new exception, where client and server no longer agree, and what stays behind, with the taps before it.
// All messages of one frame arrive at once here, which no real connection does: a push can then be stored before the
// answer that came ahead of it, and a task lags behind by one step. That is no fault of the game.

const taps = Number(process.env.TAPS ?? 0);
const level = Number(process.env.LEVEL ?? 30);
const seed = Number(process.env.SEED ?? 1);

/** Taps between two comparisons of client and server. */
const ROUND = 60;
const FRAME = 1 / 30;
const faults: readonly Fault[] = ['drop', 'cut', 'twice', { delay: 400 }, { delay: 3000 }, { refuse: 500 }];

class Wanderer {
  readonly #random = new Random(seed);
  /** How often each thing was tapped: the new attracts. */
  readonly #known = new Map<string, number>();
  #last: string[] = [];
  readonly told = new Set<string>();
  #atFirst: ReturnType<typeof whatIsThere> | undefined;

  constructor(readonly play: Play) {}

  async wander(): Promise<void> {
    for (let i = 1; i <= taps; i++) {
      // A broken connection mends what an answer has left wrong, so every other round goes without faults.
      if (i % (2 * ROUND) > ROUND && this.#chance(0.1)) this.#spoil();
      await this.#tap();
      if (i % ROUND === 0) await this.#compare();
    }
  }

  #chance(part: number): boolean {
    return this.#random.next() < part;
  }

  #pick<T>(list: readonly T[]): T | undefined {
    return list[Math.floor(this.#random.next() * list.length)];
  }

  #spoil(): void {
    const fault = this.#pick(faults)!;
    this.#note(JSON.stringify(fault));
    this.play.server.faults.plan('any request', fault);
  }

  async #tap(): Promise<void> {
    const [target, other] = [this.#choose(), this.#chance(0.08) ? this.#choose() : undefined];
    const places = [target, other].map(node => node && middleOf(node));
    for (let times = this.#chance(0.15) ? 2 : 1; times > 0; times--) {
      for (const [finger, place] of places.entries()) if (place) touches.start(finger, place.x, place.y);
      await this.#run(FRAME);
      for (const [finger, place] of places.entries()) {
        if (!place) continue;
        touches.end(finger, place.x, place.y);
        // The answers to two fingers would otherwise arrive at once.
        await this.#run(FRAME);
      }
    }
    await this.#run(this.#pick([0.05, 0.3, 1])!);
  }

  #choose(): Node | undefined {
    // What lies below others can hardly be tapped.
    const part = (this.#chance(0.9) && viewManage.getTopView()?.node) || game.scene;
    const shown = part.getComponentsInChildren(Pressable).filter(({ node }) => middleOf(node));
    const some = Array.from({ length: 4 }, () => this.#pick(shown)?.node).filter(node => node !== undefined);
    const times = (node: Node) => this.#known.get(pathOf(node)) ?? 0;
    const [chosen] = some.sort((a, b) => times(a) - times(b));
    if (!chosen) return undefined;
    this.#known.set(pathOf(chosen), times(chosen) + 1);
    this.#note(pathOf(chosen).split('/').slice(-4).join('/'));
    return chosen;
  }

  #note(what: string): void {
    this.#last = [...this.#last.slice(-24), what];
  }

  async #run(seconds: number): Promise<void> {
    const before = this.play.errors.length;
    await this.play.run(seconds);
    // Without a stack, the program only says that an answer did not come.
    for (const error of this.play.errors.slice(before)) if (error.includes('\n    at ')) this.#tell(error);
  }

  async #compare(): Promise<void> {
    const { play } = this;
    play.server.faults.clear();
    await this.#run(12);
    // A refused login ends the game, and the player opens it again.
    if (!play.server.players.list.some(player => play.server.sessionOf(player))) {
      play.memory.delete(CHOSEN_SERVER);
      await play.reload();
      return;
    }
    try {
      // What time alone brings, such as pickaxes, the server counts every ten seconds.
      if (!isAgreed(play)) await this.#run(10);
      expectAgreement(play);
    } catch (error) {
      this.#tell(`client and server differ: ${(error as Error).stack}\n${differences(error as Compared)}`);
      await play.reload();
    }
    viewManage.closeAllView();
    await this.#run(3);
    // Something may be opening by itself just now.
    for (let i = 0; i < 5 && viewManage.shortLoadView.node.active; i++) await this.#run(1);
    if (viewManage.shortLoadView.node.active) this.#tell('the player still waits');
    this.#atFirst ??= whatIsThere();
    // Fights move much for a moment, and their spoils open a window.
    for (let i = 0; i < 10 && this.#leftBehind().length > 0; i++) {
      await this.#run(1);
      viewManage.closeAllView();
      await this.#run(FRAME);
    }
    for (const what of this.#leftBehind()) this.#tell(what);
  }

  #leftBehind(): string[] {
    const first: Record<string, number> = this.#atFirst ?? {};
    return Object.entries(whatIsThere()).flatMap(([name, count]) =>
      count > 2 * first[name]! + 100 ? `${name}: ${first[name]} have become ${count}` : [],
    );
  }

  #tell(what: string): void {
    const kind = what.slice(0, 300).replaceAll(/\d+/g, '#');
    if (this.told.has(kind)) return;
    this.told.add(kind);
    process.stdout.write(`\n${what.slice(0, 3000)}\n  after ${this.#last.join(' > ')}\n`);
  }
}

function isAgreed(play: Play): boolean {
  try {
    expectAgreement(play);
    return true;
  } catch {
    return false;
  }
}

interface Compared {
  actual?: object;
  expected?: object;
}

/** What the client believes, and what the server has. */
function differences({ actual = {}, expected = {} }: Compared): string {
  const own = new Map(Object.entries(actual).map(([name, value]) => [name, JSON.stringify(value)]));
  return Object.entries(expected)
    .map(([name, value]) => [name, own.get(name), JSON.stringify(value)])
    .filter(([, ours, theirs]) => ours !== theirs)
    .map(([name, ours, theirs]) => `${name}: ${ours}\n${name}: ${theirs}`)
    .join('\n');
}

test.runIf(taps > 0)(
  'random taps do no harm',
  async () => {
    const play = await startPlay({ seed, errors: /./ });
    const { player } = play;
    unlockAll(player);
    player.info.level = level;
    for (const { id } of tables.itemRef) player.items[id] ??= 50;
    await play.reload();
    const wanderer = new Wanderer(play);
    await wanderer.wander();
    expect([...wanderer.told]).toEqual([]);
  },
  taps * 1000,
);
