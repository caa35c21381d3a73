import { scheduler } from '#engine/scheduler';
import { outcomeOf, type Result } from '#startup/game-api';

/** Seconds until what the server has refused goes out again: each time twice as long, and no longer than this. */
const Pause = { first: 10, longest: 160 };

interface Save {
  /** What it writes; a later save of all that takes its place. */
  parts: readonly string[];
  send(): Promise<Result<unknown>>;
  /** Puts it over what has been loaded. */
  apply(): void;
  isRefused?: boolean;
}

/**
 * Saves of the run that the server has not confirmed. What is lost with a connection goes out again on the next one, what
 * was refused a little later. A server that goes on refusing is left alone until there is something new.
 */
export class OpenSaves {
  #saves: Save[] = [];
  #pause = Pause.first;

  add(save: Save): void {
    const rest = this.#saves.filter(({ parts }) => !parts.every(part => save.parts.includes(part)));
    this.#saves = [...rest, save];
    this.#pause = Pause.first;
    if (rest.some(({ isRefused }) => isRefused)) this.#sendLater();
    void this.#send(save);
  }

  /** On a new connection. What was refused waits for its time. */
  repeat(): void {
    for (const save of this.#saves) if (!save.isRefused) void this.#send(save);
  }

  /** What the server has just told of the run is older than all of this. */
  apply(): void {
    for (const save of this.#saves) save.apply();
  }

  #sendAll(): void {
    for (const save of this.#saves) void this.#send(save);
  }

  #sendLater(): void {
    if (this.#pause <= Pause.longest) scheduler.add(this, this.#again, this.#pause);
  }

  #again = (): void => {
    this.#pause *= 2;
    this.#sendAll();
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
      this.#sendLater();
      return;
    }
    const refused = this.#saves.findIndex(({ isRefused }) => isRefused);
    const confirmed = this.#saves.indexOf(save) + 1;
    this.#saves = this.#saves.slice(refused < 0 ? confirmed : Math.min(refused, confirmed));
  }
}
