/*
 * Sends for the monsters of one wave at a fixed interval and ends itself once their number is
 * reached. `init` has to come before the first `update`, which counts the time and starts
 * `#spawn`; that gets a monster from `loadRes` and hands it to the game controller. Loading is not
 * awaited, so monsters may still arrive after this component has been destroyed.
 */
import { loadBundle } from '#engine/bundles';
import { Component } from '#engine/component';
import { instantiate } from '#engine/prefab';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import type { TDWaveRow } from '../rows';
import { BUNDLE } from '../views/open';
import type { TDGameCtrl } from './td-game-ctrl';
import { MonsterKind, TDMonsterCtrl } from './td-monster-ctrl';

/** Lets the monsters of a wave come, one after the other. Their time is that of the player, whatever the speed. */
export class TDGameScheduledTask extends Component {
  gameCtrl!: TDGameCtrl;
  task!: TDWaveRow;
  /** Seconds since the last one. */
  time = 0;
  /**
   * Monsters sent for, including those whose loading fails.
   */
  count = 0;

  init(gameCtrl: TDGameCtrl, task: TDWaveRow): void {
    this.gameCtrl = gameCtrl;
    this.task = task;
  }

  override update(dt: number): void {
    const { gameCtrl, task } = this;
    if (gameCtrl.pause) return;
    const [, , count, interval] = task.minMonster;
    this.time += dt;
    // The first monster comes after a full interval, and a long frame brings one at most: with a
    // count of 3 and an interval of 2, they are sent for at about 2, 4 and 6 seconds.
    if (this.time >= interval) {
      this.time = 0;
      this.count++;
      void this.#spawn();
    }
    if (this.count < count) return;
    gameCtrl.taskEndCB?.(task);
    this.destroy();
  }

  async #spawn(): Promise<void> {
    const { gameCtrl, task } = this;
    const [id, level] = task.minMonster;
    const isBoss = gameCtrl.isBossTask(task);
    const monster = await TDGameScheduledTask.loadRes(id);
    // The run can be gone by the time the prefab is loaded; the new node then has no owner and is
    // destroyed here.
    if (!gameCtrl.valid) {
      monster?.node.destroy();
      return;
    }
    if (!monster) {
      // Nobody could ever beat him.
      if (isBoss) gameCtrl.isBossTime = false;
      return;
    }
    if (isBoss) {
      monster.type = MonsterKind.boss;
      monster.setTime(gameCtrl.towerDefendChapterConfig?.challenge ?? 0);
    }
    monster.init(gameCtrl, task, id, level);
    gameCtrl.addMonster(monster, task);
  }

  /** A new monster, or null when it cannot be had. */
  static async loadRes(monsterId: number): Promise<TDMonsterCtrl | null> {
    const bundle = await loadBundle(BUNDLE);
    if (bundle instanceof Error) {
      CCError('loadBundle error : ', BUNDLE, bundle);
      return null;
    }
    const row = sysData.sysTowerDefend.getTDMonsterConfig(monsterId);
    if (!row) {
      CCError('怪物不存在 loadBundle error : ', monsterId);
      return null;
    }
    const path = `monster/${row.modle}`;
    const prefab = await bundle.load('prefab', path);
    if (prefab instanceof Error) {
      CCError('load error : ', path, prefab);
      return null;
    }
    return instantiate(prefab).getComponent(TDMonsterCtrl);
  }
}
