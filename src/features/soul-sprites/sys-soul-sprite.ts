/*
 * Answers questions about the configured sprites, their qualities, levels and calls. The
 * constructor takes the tables from the configuration once, indexing sprites by id and keeping the
 * rest as lists that are searched at each question. A level is not stored as a number that is
 * looked up: it is the place of a row among those of its quality, so the order of the level table
 * matters. Lookups of a single row give undefined when there is none.
 */
import type { Configuration } from '#state/tables/configuration';
import type { SoulCallRow, SoulLevelRow, SoulParameters, SoulQualityRow, SoulSpriteRow } from './rows';

/**
 * Merges the field into the type of `SysData`; it has no effect at run time.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysSoulSprite: SysSoulSprite;
  }
}

export const SoulSpriteSeatType = { Fight: 1, Bag: 2 } as const;
export type SoulSpriteSeatType = (typeof SoulSpriteSeatType)[keyof typeof SoulSpriteSeatType];

/** Steps of the guide. */
export const GuideSoulId = { Home: 1, Tab: 2, Enter: 3, Start: 4 } as const;

/** Quality 1 first. */
export const SoulSpriteQualityName = [
  ...['普通', '高级', '精良', '稀有', '卓越', '史诗', '传说', '神话', '永恒'],
] as const;

/** Of the shadow below a sprite, quality 1 first. The best quality has none of its own. */
export const SoulSpriteQualityColor = [
  ...['', '8CF172', '35CAF0', 'C240F5', 'EEE733', 'FFA430', 'F73B2B', 'F72BCE'],
] as const;

/** Qualities without a colour have a white one. */
export const shadowOf = (quality: number): string => `#${SoulSpriteQualityColor[quality - 1] || 'ffffff'}`;

export class SysSoulSprite {
  readonly soulSpriteQualityRef: readonly SoulQualityRow[];
  readonly soulSpriteSummonRef: readonly SoulCallRow[];
  readonly soulSpriteParametersRef: SoulParameters;
  readonly #soulSpriteRef: ReadonlyMap<number, SoulSpriteRow>;
  readonly #levels: readonly SoulLevelRow[];

  constructor(configuration: Configuration) {
    this.soulSpriteQualityRef = configuration.soulSpiritQualityRef;
    this.soulSpriteSummonRef = configuration.soulSpiritCallRef;
    this.soulSpriteParametersRef = configuration.soulSpiritParameterRef;
    // If an id occurs twice, the later row wins.
    this.#soulSpriteRef = new Map(configuration.soulSpiritRef.map(row => [row.id, row]));
    this.#levels = configuration.soulSpiritLvRef;
  }

  getSoulSpriteCfg(id: number): SoulSpriteRow | undefined {
    return this.#soulSpriteRef.get(id);
  }

  #levelsOf(quality: number): SoulLevelRow[] {
    return this.#levels.filter(row => row.quality === quality);
  }

  getSoulSpriteLvCfg(quality: number, level: number): SoulLevelRow | undefined {
    // Level 1 is the first row. Level 0 or one past the highest gives undefined.
    return this.#levelsOf(quality)[level - 1];
  }

  getSoulSpriteLvMax(quality: number): number {
    return this.#levelsOf(quality).length;
  }

  getSoulSpriteQualityCfg(quality: number): SoulQualityRow | undefined {
    return this.soulSpriteQualityRef.find(row => row.quality === quality);
  }

  /** Buffs that the sprite has learnt by its level. */
  learntBuffs(id: number, level: number): number[] {
    const sprite = this.getSoulSpriteCfg(id);
    const unlocks = sprite && this.getSoulSpriteQualityCfg(sprite.quality)?.magicListUnlock;
    // Unlock levels go with buffs by position: with unlocks at 1 and 10, level 9 gives the first
    // buff only. A buff without an unlock level counts as infinitely far away and is never learnt.
    return (sprite?.magicList ?? []).filter((_, i) => (unlocks?.[i] ?? Number.POSITIVE_INFINITY) <= level);
  }

  getSoulSpriteMaxQuality(): number {
    // The 0 keeps an empty table from giving minus infinity.
    return Math.max(0, ...this.soulSpriteQualityRef.map(({ quality }) => quality));
  }

  getSoulSpriteSummonCfg(type: number): SoulCallRow | undefined {
    return this.soulSpriteSummonRef.find(row => row.type === type);
  }

  getSoulSpriteListByQuality(quality: number): SoulSpriteRow[] {
    const sprites = [...this.#soulSpriteRef.values()].filter(row => row.quality === quality);
    // Sorts the fresh array from the filter, so the map keeps its order.
    return sprites.sort((a, b) => a.id - b.id);
  }

  getSoulListByQualityExceptExpSoul(quality: number): SoulSpriteRow[] {
    return this.getSoulSpriteListByQuality(quality).filter(({ exp }) => exp === 0);
  }

  getSoulSpriteListHighQuality(quality: number): SoulSpriteRow[] {
    // Includes the given quality itself, and keeps the order of the table.
    return [...this.#soulSpriteRef.values()].filter(row => row.quality >= quality);
  }

  /** Items that it takes from level 1 to this one. */
  getSoulSpriteNeedItemsByLv(quality: number, level: number): number {
    // Level 4 adds up the first three rows, level 1 none. Without the lower bound, level 0 would
    // slice to -1 and count nearly the whole quality.
    const passed = this.#levelsOf(quality).slice(0, Math.max(0, level - 1));
    return passed.reduce((sum, { exp }) => sum + exp, 0);
  }
}
