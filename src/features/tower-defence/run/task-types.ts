/** What tasks of a run count. The first number of `eventConfig` in their table. */
export const TDTaskType = {
  COLLECT_PET: 1,
  GET_COINS: 2,
  HUNTING_TURN: 3,
  MONSTER_LIVE: 4,
  RANDOM_SUMMON_PET: 5,
  RANDOM_SUMMON_FAIL: 6,
} as const;

export type TDTaskEvent =
  | { type: typeof TDTaskType.COLLECT_PET | typeof TDTaskType.RANDOM_SUMMON_PET; petId: number }
  | { type: typeof TDTaskType.GET_COINS; itemId: number; amount: number }
  | { type: typeof TDTaskType.HUNTING_TURN; turn: number }
  | { type: typeof TDTaskType.MONSTER_LIVE; live: number }
  | { type: typeof TDTaskType.RANDOM_SUMMON_FAIL; quality: number };

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** `amount` is what there was before. */
    TowerDefendItemUpdate: [change: { itemId: number; amount: number; addAmount: number }];
    TowerDefendTaskUpdate: [event: TDTaskEvent];
    TowerDefendSummonLevelUp: [];
  }
}
