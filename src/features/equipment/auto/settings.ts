/** Attributes of which a drop shall have one or two; -1 stands for any. */
export interface AttrGroup {
  id1: number;
  id2: number;
}

/** What the player wants automatic opening to do. */
export interface AutoSettings {
  /** It runs. */
  autoType: boolean;
  /** The lowest quality that is kept. */
  quality: number;
  stats1: AttrGroup;
  stats2: AttrGroup;
  /** The groups take part. */
  stats1Type: boolean;
  stats2Type: boolean;
  /** True when both groups must hold. */
  and_or: boolean;
  /** Only what raises the fight score is kept. */
  CP: boolean;
  /** Stops when the arena tickets are full. */
  scroll: boolean;
  accelerate: boolean;
  /** 1 while boxes are opened also when the player is away. */
  offline: number;
  /** Boxes at a time. */
  num: number;
}

export const usualAutoSettings = (): AutoSettings => ({
  autoType: false,
  quality: 1,
  stats1: { id1: -1, id2: -1 },
  stats2: { id1: -1, id2: -1 },
  stats1Type: false,
  stats2Type: false,
  and_or: true,
  CP: true,
  scroll: false,
  accelerate: false,
  offline: 1,
  num: 1,
});

/** What becomes of a piece of equipment when a better one takes its place. */
export const EquipSell = { sell: 1, keep: 2 } as const;
export type EquipSell = (typeof EquipSell)[keyof typeof EquipSell];
