import { showDuel } from '#battle/field/duel';
import type { FightRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';

/** Shows fights of the tournaments, one at a time. */
export class OccupationPVPHelper {
  static #running: Promise<true> | null = null;

  static get isPlaying(): boolean {
    return OccupationPVPHelper.#running !== null;
  }

  /** Ends with the fight. Whoever asks while another one is shown waits for that one, and sees no second. */
  static openFight(record: FightRecord): Promise<true> {
    OccupationPVPHelper.#running ??= OccupationPVPHelper.#play(record);
    return OccupationPVPHelper.#running;
  }

  static async #play(record: FightRecord): Promise<true> {
    try {
      const ended = new Promise<void>((resolve, reject) => {
        showDuel(record, '决斗中...', () => resolve()).catch(reject);
      });
      await ended;
    } catch (error) {
      CCError('载入战斗失败', error);
    }
    OccupationPVPHelper.#running = null;
    return true;
  }

  /** With a restart the fight has gone, and nobody waits for it. */
  static forget(): void {
    OccupationPVPHelper.#running = null;
  }
}
