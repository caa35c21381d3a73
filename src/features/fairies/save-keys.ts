/** Texts of a saved run. */
export const TFGameSaveKey = {
  Info: 'Info',
  SpriteRef: 'SpriteRef',
  Sprite: 'Sprite',
  Term: 'Term',
} as const;
export type TFGameSaveKey = (typeof TFGameSaveKey)[keyof typeof TFGameSaveKey];

/**
 * `loadRun` requests the texts in this order, and `#read` pairs each answer with its key by
 * position, so both sides must use the same list.
 */
export const ALL_KEYS = Object.values(TFGameSaveKey);

/** What is paid for. */
export const TFGameCostReason = {
  RefreshSprite: 200,
  RefreshTerm: 201,
  GetAllTerm: 202,
  Revive: 203,
} as const;
export type TFGameCostReason = (typeof TFGameCostReason)[keyof typeof TFGameCostReason];
