import { test } from 'vitest';
import { tables } from '#server/tables';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { type Play, startPlay } from '../play/bench';
import { battle, closeAdvice, isDeciding } from '../play/fighting';
import { KeenPlayer } from './keen-player';

// How fast somebody who plays well gets on, and what he meets on the way:
//
//     PACE=3 npx vitest run tests/pace
//
// plays three days of an hour each, in a minute a day, and prints a line for every ten minutes.

const days = Number(process.env.PACE ?? 0);

const HOUR = 3600;
const REPORT = 600;
/** Seconds between two rounds of growing, and after a defeat. */
const GROWS = 60;
const RECOVERS = 60;
/** Seconds that pass at once. */
const STEP = 0.5;

class Session {
  readonly #hero: KeenPlayer;
  readonly #open = new Set<number>();
  #day = 0;
  #begin = 0;
  #nextBoss = 0;
  #nextRound = 0;
  #nextReport = 0;
  #steps = 0;
  #idle = 0;
  #defeats = 0;

  constructor(readonly play: Play) {
    this.#hero = new KeenPlayer(play.player);
  }

  get #now(): number {
    return this.play.clock.device.steady() / 1000;
  }

  get #minute(): number {
    return Math.round((this.#now - this.#begin) / 60);
  }

  async playHour(day: number): Promise<void> {
    const { play } = this;
    this.#day = day;
    this.#begin = this.#now;
    await play.run(3);
    while (this.#now < this.#begin + HOUR) {
      await this.#act();
      await play.run(STEP);
      this.#steps++;
      const { ff } = battle();
      if (!ff.node.active || ff.B.length === 0) this.#idle++;
      if (this.#now >= this.#nextReport) this.#report();
    }
  }

  async #act(): Promise<void> {
    const { play } = this;
    if (play.find('battleFail')) this.#defeats++;
    await closeAdvice(play);
    if (isDeciding(play)) {
      await play.run(0.2);
      await this.#tap('equipPop/装备');
      await this.#tap('confirmwindow/继续');
      return;
    }
    this.#closeViews();
    // With the last box the hero comes home, and automatic opening ends.
    await this.#tap('出战');
    if (!battle().isAuto && (await this.#tap('自动开箱'))) await this.#tap('equip_auto/开始');
    if (this.#now >= this.#nextBoss && (await this.#tap('挑战首领'))) this.#nextBoss = this.#now + RECOVERS;
    if (this.#now < this.#nextRound) return;
    this.#nextRound = this.#now + GROWS;
    this.#hero.grow();
    gameApi.catchUp();
  }

  /** If it is there, and nothing lies over it for the moment. */
  async #tap(target: string): Promise<boolean> {
    const { play } = this;
    if (!play.find(target)) return false;
    return play.tap(target, 0.2).then(
      () => true,
      () => false,
    );
  }

  /** What greets him, or tells him something. */
  #closeViews(): void {
    for (let view = viewManage.getTopView(); view && view.getViewName() !== 'homeview'; ) {
      view.close();
      const next = viewManage.getTopView();
      view = next === view ? null : next;
    }
  }

  #report(): void {
    this.#nextReport = this.#now + REPORT;
    const { info, items } = this.play.player;
    const opened = this.#newFunctions();
    const facts = [
      `day ${this.#day}, ${this.#minute} min: stage ${sysData.sysLevel.getLevelSort(info.stageId!)}`,
      `level ${info.level}, title ${info.titleLevel}, box ${info.boxLevel}`,
      `score ${playerData.attr.getFightScore()}`,
      `${items[ItemIdStatic.ItemIdBox] ?? 0} boxes`,
      `${this.#defeats} defeats, nobody to fight for ${Math.round((100 * this.#idle) / this.#steps)} %`,
      ...(opened.length > 0 ? [`new: ${opened.join(' ')}`] : []),
    ];
    process.stdout.write(`${facts.join('; ')}\n`);
    this.#steps = this.#idle = this.#defeats = 0;
  }

  /** "!" stands behind those that open nothing. */
  #newFunctions(): string[] {
    const { sysFuncOpen } = sysData;
    const rows = tables.FunctionOpenRef.filter(
      ({ refId }) => !this.#open.has(refId) && sysFuncOpen.IsOpenFunction(refId),
    );
    for (const { refId } of rows) this.#open.add(refId);
    return rows.map(({ refId, name }) => `${name}${sysFuncOpen.hasScreen(refId) ? '' : '!'}`);
  }
}

test.runIf(days > 0)(
  'the pace of a keen player',
  async () => {
    const play = await startPlay();
    const session = new Session(play);
    for (let day = 1; day <= days; day++) {
      await session.playHour(day);
      play.clock.sleep(23 * HOUR * 1000);
      await play.reload();
    }
  },
  days * 600_000,
);
