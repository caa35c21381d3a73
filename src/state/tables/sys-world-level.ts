import type { Configuration } from './configuration';

export interface WorldLevelRow {
  /** Server day from which the row holds. */
  day: number;
  level: number;
  /** Bands around the level, each from its first offset to before its second. */
  difference: [from: number, to: number][];
  /** Effect on experience of each band: positive helps, negative holds back. */
  addition: number[];
  /** The same for attributes. */
  addition2: number[];
}

declare module './configuration' {
  interface Configuration {
    wordLevelRef: WorldLevelRow[];
  }
}

declare module '../sys-data' {
  interface SysData {
    sysWorldLevel: SysWorldLevel;
  }
}

export interface WorldLevelEffect {
  level: number;
  effect?: number;
  attrEffect?: number;
}

/** Helps players who lag behind their server, and slows those far ahead. */
export class SysWorldLevel {
  /** By their days. */
  readonly #rows: readonly WorldLevelRow[];

  constructor({ wordLevelRef }: Configuration) {
    this.#rows = wordLevelRef.toSorted((a, b) => a.day - b.day);
  }

  getWorldLevelEffect(serverDay: number, playerLevel: number): WorldLevelEffect {
    const row = this.#rows.findLast(({ day }) => day <= serverDay);
    if (!row) return { level: 0 };
    const { level, difference, addition, addition2 } = row;
    const band = difference.findIndex(
      ([from, to]) => level + from <= playerLevel && playerLevel < level + to,
    );
    return { level, effect: addition[band], attrEffect: addition2[band] };
  }
}
