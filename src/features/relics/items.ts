/** Strengthens the slots of relics. */
export const RELIC_DUST = 28_100;

/** The item that brings a relic, and later raises its stars. */
export const relicItemOf = (relicId: number): number => 28_000 + relicId;
