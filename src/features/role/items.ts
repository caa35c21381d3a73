/** What talents, stamps and the awakening take. */
export const TALENT_DROP = 10_001;
export const AWAKENING_STONE = 10_002;
export const STAMP_DUST = 10_003;
