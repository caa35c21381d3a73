/** What shots leave behind on whom they hit. */
export const TFBuffType = { Frozen: 1, Dizziness: 2, DamageAddPercent: 3 } as const;
export type TFBuffType = (typeof TFBuffType)[keyof typeof TFBuffType];

export interface HitExtra {
  /** Durations in seconds. */
  debuff?: { [Type in TFBuffType]?: { value: number; duration: number } };
}
