import { playerData } from '#state/player-data';
import { ALL_KEYS } from '../save-keys';
import type { RunInfo } from '../state/run-info';
import { type TakenTerm, TFFightTermMgr } from '../state/tf-fight-term-mgr';
import type { TFFightMgr } from './tf-fight-mgr';

/** What the server keeps of the run. A wave that breaks off begins anew, so nothing of one is saved before its end. */
export class RunSaves {
  /** As it was when the wave began. */
  #kept: { info: RunInfo; term: TakenTerm[] } | null = null;

  constructor(readonly fight: TFFightMgr) {}

  keep(): void {
    const { info } = this.fight;
    const term = TFFightTermMgr.instance.terms.map(taken => ({ ...taken }));
    this.#kept = { info: { ...info, damgeRecord: { ...info.damgeRecord } }, term };
  }

  /** While terms are offered, the level that brings them is not kept: whoever leaves now gets both again. */
  saveAll(): void {
    if (this.fight.choices > 0) return;
    this.keep();
    const { board, info } = this.fight;
    board.saveMap();
    const { terms: term } = TFFightTermMgr.instance;
    playerData.tfGameData.saveRecord(ALL_KEYS, { info, sprite: board.getPieces(), term });
  }

  /** What has been paid for in the middle of a wave, or of a choice after it, stays paid. */
  savePaid(paid: readonly TakenTerm[] = []): void {
    const { isFight, choices } = this.fight;
    if ((!isFight && choices === 0) || !this.#kept) {
      this.saveAll();
      return;
    }
    const { info, term } = this.#kept;
    const { refreshTermCount, getAllTermCount } = this.fight.info;
    Object.assign(info, { refreshTermCount, getAllTermCount });
    for (const taken of paid) {
      const known = term.find(({ id }) => id === taken.id);
      if (known) known.num++;
      else term.push({ ...taken, num: 1 });
    }
    playerData.tfGameData.saveRecord(['Info', 'Term'], { info, term });
  }
}
