import { guildParts } from '#features/guild/state/guild-parts';
import type { Lent } from '#state/parts';

declare module '#features/guild/state/guild-data' {
  interface GuildData extends Lent<OpenedBoxes> {}
}

/** Which boxes the player has opened, also while he is not on the grounds: the server doesn't tell. */
class OpenedBoxes {
  #round = 0;
  #boxes = new Set<number>();

  /** In the round that began at this time; nothing is kept of the one before. */
  boxesOpened(begin: number): Set<number> {
    if (begin !== this.#round) this.#boxes = new Set();
    this.#round = begin;
    return this.#boxes;
  }
}

guildParts.push(OpenedBoxes);
