/** The word that leads a floating number or stands alone: the place of its picture. */
export const IconType = {
  none: -1,
  /** Critical hit of a weapon. */
  bj: 0,
  /** Healing. */
  hx: 1,
  /** Bleeding and poison. */
  lx: 2,
  /** Frozen. */
  bd: 3,
  /** A blow that a short immunity has taken. */
  hd: 4,
  /** Dodged. */
  sb: 5,
  /** Strike back. */
  fj: 6,
  /** Second blow of a double hit. */
  lj: 7,
  /** Defence lowered. */
  jf: 8,
  /** Stunned. */
  jy: 9,
  /** A good buff dispelled. */
  qs: 10,
  /** Defence ignored. */
  wsfy: 11,
  /** A control turned back. */
  kzft: 12,
  /** Damage from shields. */
  pd: 13,
  /** Critical hit of a skill. */
  jnbj: 14,
  /** A pet's shot. */
  ys: 15,
  /** A summoned creature's hit. */
  hl: 16,
} as const;
export type IconType = (typeof IconType)[keyof typeof IconType];

/** The digits of a floating number: the place of their font. */
export const NumType = {
  none: -1,
  white: 0,
  yellow: 1,
  blue: 2,
  green: 3,
  orange: 4,
  red: 5,
  cs: 6,
  /** What the player's own hero loses, whatever has done it. */
  own: 7,
} as const;
export type NumType = (typeof NumType)[keyof typeof NumType];

const damageColors: ReadonlyMap<IconType, NumType> = new Map([
  [IconType.bj, NumType.red],
  [IconType.jnbj, NumType.red],
  [IconType.lx, NumType.cs],
  [IconType.fj, NumType.white],
  [IconType.lj, NumType.orange],
  [IconType.wsfy, NumType.orange],
  [IconType.ys, NumType.blue],
  [IconType.hl, NumType.blue],
]);

/** The colour of a damage number that the word leads. */
export const numberColor = (icon: IconType): NumType => damageColors.get(icon) ?? NumType.yellow;
