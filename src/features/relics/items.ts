/** The item that brings a relic, and later raises its stars. */
export const relicItemOf = (relicId: number): number => 28_000 + relicId;
