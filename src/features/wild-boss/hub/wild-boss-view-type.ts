/** Tabs of the hub. */
export const WildBossViewType = { SOLO: 1, WILD: 2, CROSS: 3 } as const;
export type WildBossViewType = (typeof WildBossViewType)[keyof typeof WildBossViewType];
