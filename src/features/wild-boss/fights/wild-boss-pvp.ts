import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import type { FightRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';

/** Shows fights between players, which the server has decided, one at a time. */
export class WildBossPvp extends Component {
  /** Hears of each fight that has ended. */
  ended: ((record: FightRecord) => void) | null = null;
  record: FightRecord | null = null;
  closeCb: (() => void) | null = null;
  #stop: (() => void) | null = null;

  /** False when it cannot be shown; it counts as ended all the same. */
  async openFight(record: FightRecord): Promise<boolean> {
    this.record = record;
    try {
      const stop = await showDuel(record, '首领争夺', () => this.#close(record), 0);
      // Something else may have taken the screen meanwhile.
      if (this.record === record) this.#stop = stop;
      else stop();
      return true;
    } catch (error) {
      CCError('载入战斗失败', error);
      this.#close(record);
      return false;
    }
  }

  /** Does no harm when none runs. */
  endFight(): void {
    const { record } = this;
    if (!record) return;
    if (this.#stop) this.#stop();
    else this.#close(record);
  }

  #close(record: FightRecord): void {
    if (this.record !== record) return;
    const { closeCb } = this;
    this.record = null;
    this.#stop = null;
    this.closeCb = null;
    closeCb?.();
    this.ended?.(record);
  }
}
