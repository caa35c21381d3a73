import { test } from 'vitest';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { type Play, startPlay } from '../play/bench';
import { battle, closeAdvice, isDeciding } from '../play/fighting';
import { KeenPlayer } from './keen-player';

// Plays the whole game, screen and all, and tells where the time goes in which no enemy stands in the field:
//
//     MINUTES=10 npx vitest run tests/pace/first-minutes

const minutes = Number(process.env.MINUTES ?? 0);

/** Seconds between two rounds of growing, and after a defeat. */
const GROWS = 60;
/** Seconds that pass at once, and what somebody needs to look at a piece. */
const STEP = 0.1;
const LOOK = 1.5;

/** Why there is nobody to fight, the first that holds. */
const reasons: readonly [name: string, holds: () => boolean][] = [
  ['at home', () => !battle().ff.node.active],
  ['a piece is looked at', () => battle().pause.isFor('decision')],
  ['the banner of a victory', () => battle().battleSuc.node.active],
  ['the warning of a boss', () => battle().bossTips.node.active],
  ['doors and darkness', () => battle().doors.__openDoor || battle().swapMask.active],
  ['the hero walks in', () => (battle().hero?.node.x ?? 0) < -0.1],
  ['between two waves', () => true],
];

class Watch {
  readonly #hero: KeenPlayer;
  readonly #spent = new Map<string, number>();
  #steps = 0;
  #nextRound = 0;

  constructor(readonly play: Play) {
    this.#hero = new KeenPlayer(play.player);
  }

  get #now(): number {
    return this.play.clock.device.steady() / 1000;
  }

  async run(seconds: number): Promise<void> {
    for (const end = this.#now + seconds; this.#now < end; ) {
      await this.#act();
      await this.#pass(STEP);
    }
  }

  async #pass(seconds: number): Promise<void> {
    for (let left = seconds; left > 1e-6; left -= STEP) {
      await this.play.run(STEP);
      this.#steps++;
      if (battle().ff.node.active && battle().ff.B.length > 0 && !battle().pause.isHeld) continue;
      const [reason = ''] = reasons.find(([, holds]) => holds()) ?? [];
      this.#spent.set(reason, (this.#spent.get(reason) ?? 0) + 1);
    }
  }

  async #act(): Promise<void> {
    const { play } = this;
    await closeAdvice(play);
    if (isDeciding(play)) {
      await this.#pass(LOOK);
      await this.#tap('equipPop/装备');
      await this.#tap('confirmwindow/继续');
      return;
    }
    for (let view = viewManage.getTopView(); view && view.getViewName() !== 'homeview'; ) {
      view.close();
      const next = viewManage.getTopView();
      view = next === view ? null : next;
    }
    // With the last box the hero comes home, and automatic opening ends.
    await this.#tap('出战');
    if (!battle().isAuto && (await this.#tap('自动开箱'))) await this.#tap('equip_auto/开始');
    const { speed, speedBt } = battle();
    if (speedBt?.active && playerData.fightTimeXIndex === 0) speed.onclickTimeScale();
    if (this.#now < this.#nextRound) return;
    this.#nextRound = this.#now + GROWS;
    this.#hero.grow();
    gameApi.catchUp();
  }

  /** If it is there, and nothing lies over it for the moment. */
  async #tap(target: string): Promise<boolean> {
    const { play } = this;
    if (!play.find(target)) return false;
    return play.tap(target, STEP).then(
      () => true,
      () => false,
    );
  }

  report(): string {
    const share = (steps: number) => `${((100 * steps) / this.#steps).toFixed(1).padStart(5)} %`;
    const total = [...this.#spent.values()].reduce((sum, steps) => sum + steps, 0);
    const stage = sysData.sysLevel.getLevelSort(this.play.player.info.stageId!);
    return [
      `${minutes} minutes to stage ${stage} and level ${this.play.player.info.level}; nobody to fight:`,
      ...[...this.#spent].sort((a, b) => b[1] - a[1]).map(([reason, steps]) => `${share(steps)} ${reason}`),
      `${share(total)} in all\n`,
    ].join('\n');
  }
}

test.runIf(minutes > 0)(
  'the first minutes',
  async () => {
    const watch = new Watch(await startPlay());
    await watch.run(minutes * 60);
    process.stdout.write(watch.report());
  },
  minutes * 60_000,
);
