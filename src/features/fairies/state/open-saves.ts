import { scheduler } from '#engine/scheduler';
import { outcomeOf, type Result } from '#startup/game-api';

/** Seconds until what the server has refused goes out again. */
const RETRY_DELAY = 10;

interface Save {
  /** What it writes; a later save of all that takes its place. */
  parts: readonly string[];
  send(): Promise<Result<unknown>>;
  isRefused?: boolean;
}

/**
 * Saves of the run that the server has not confirmed. What is lost with a connection goes out again on the next one, what
 * was refused a little later.
 */
export class OpenSaves {
  #saves: Save[] = [];

  add(save: Save): void {
    const rest = this.#saves.filter(({ parts }) => !parts.every(part => save.parts.includes(part)));
    this.#saves = [...rest, save];
    void this.#send(save);
  }

  repeat = (): void => {
    for (const save of this.#saves) void this.#send(save);
  };

  /**
   * The server takes one after the other: its answer also stands for those before, which must not overwrite this one.
   * From a refused one on, all go out again in their order.
   */
  async #send(save: Save): Promise<void> {
    save.isRefused = false;
    const outcome = outcomeOf(await save.send());
    if (outcome === 'unknown' || !this.#saves.includes(save)) return;
    if (outcome === 'refused') {
      save.isRefused = true;
      scheduler.add(this, this.repeat, RETRY_DELAY);
      return;
    }
    const refused = this.#saves.findIndex(({ isRefused }) => isRefused);
    const confirmed = this.#saves.indexOf(save) + 1;
    this.#saves = this.#saves.slice(refused < 0 ? confirmed : Math.min(refused, confirmed));
  }
}
