/** What raises the artifact that every hero has. */
export const ARTIFACT_DUST = 25_001;
/** What raises the skill that all artifacts share. */
export const ARTIFACT_SCROLL = 25_002;
/** Holds a soul stone of any type. */
export const SOUL_STONE_BOX = 25_003;

const SOUL_STONES = 25_000;
const TYPE = 100;

/** The item of a soul stone. At level 0 it stands for all stones of its type. */
export const soulItemOf = (type: number, level: number): number => SOUL_STONES + type * TYPE + level;

export const soulStoneOf = (itemId: number) => ({
  type: Math.floor((itemId - SOUL_STONES) / TYPE),
  level: itemId % TYPE,
});
