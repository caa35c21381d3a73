import { outcomeOf, type Result } from '#startup/game-api';

interface Save {
  /** What it writes; a later save of all that takes its place. */
  parts: readonly string[];
  send(): Promise<Result<unknown>>;
}

/** Saves of the run that the server has not confirmed. What is lost with a connection goes out again on the next one. */
export class OpenSaves {
  #saves: Save[] = [];

  add(save: Save): void {
    const rest = this.#saves.filter(({ parts }) => !parts.every(part => save.parts.includes(part)));
    this.#saves = [...rest, save];
    void this.#send(save);
  }

  repeat(): void {
    for (const save of this.#saves) void this.#send(save);
  }

  /** The server takes one after the other: its answer also stands for those before, which must not overwrite this one. */
  async #send(save: Save): Promise<void> {
    const result = await save.send();
    if (outcomeOf(result) !== 'unknown') this.#saves = this.#saves.slice(this.#saves.indexOf(save) + 1);
  }
}
