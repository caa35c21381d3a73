import { endDuel, runDuel } from '#battle/field/duel';
import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import type { Node } from '#engine/node';
import type { FightRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';

/** Shows fights of the tournaments, one at a time. */
export class OccupationPVPHelper {
  static #running: Promise<true> | null = null;
  static #over: (() => void) | null = null;

  static get isPlaying(): boolean {
    return OccupationPVPHelper.#running !== null;
  }

  /**
   * Ends with the fight. Whoever asks while another one is shown waits for that one, and sees no second. `host` belongs to
   * the view that asks: if it is gone by the time the fight could begin, there is none.
   */
  static openFight(host: Node, record: FightRecord, hidesResult = false): Promise<true> {
    OccupationPVPHelper.#running ??= OccupationPVPHelper.#play(host, record, hidesResult);
    return OccupationPVPHelper.#running;
  }

  static async #play(host: Node, record: FightRecord, hidesResult: boolean): Promise<true> {
    try {
      const field = await ffManage.load(record);
      const over = new Promise<void>(resolve => {
        OccupationPVPHelper.#over = resolve;
      });
      runDuel(field, '决斗中...', winSide => OccupationPVPHelper.#ended(record, winSide, hidesResult));
      if (host.ending) OccupationPVPHelper.endFight(field, record, true);
      await over;
    } catch (error) {
      CCError('载入战斗失败', error);
    }
    OccupationPVPHelper.#running = null;
    return true;
  }

  /** Ends a fight at once, whatever goes on in it. */
  static endFight(field: FF, record: FightRecord, hidesResult = false): void {
    endDuel(field, winSide => OccupationPVPHelper.#ended(record, winSide, hidesResult));
    OccupationPVPHelper.#over?.();
  }

  static #ended(record: FightRecord, winSide: number, hidesResult: boolean): void {
    if (!hidesResult) OccupationPVPHelper.showResult(record, winSide);
    OccupationPVPHelper.#over?.();
  }

  /** After each fight. The pages themselves tell who has won, so there is nothing to do. */
  static showResult(_record: FightRecord, _winSide: number): void {}

  /** With a restart the fight has gone, and nobody waits for it. */
  static forget(): void {
    OccupationPVPHelper.#running = null;
  }
}
