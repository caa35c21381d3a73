import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import type { FightRecord } from '#messages/records/fight-record';

/** Shows a fight for the score of another player, as the server has decided it. */
export class GuildExpeditionPvp extends Component {
  record: FightRecord | null = null;
  /** Runs once, however the fight comes to its end. */
  closeCb: (() => void) | null = null;
  #stop: (() => void) | null = null;

  async openFight(record: FightRecord): Promise<boolean> {
    this.record = record;
    this.#stop = await showDuel(record, '积分抢夺', () => this.#ended(), 0);
    return true;
  }

  override onDestroy(): void {
    this.endFight();
  }

  endFight(): void {
    this.#stop?.();
  }

  #ended(): void {
    const { closeCb } = this;
    this.closeCb = null;
    this.record = null;
    this.#stop = null;
    closeCb?.();
  }
}
