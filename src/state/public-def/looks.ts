/** The slots of a player's looks; `max` is the bound, not a slot. */
export const SkinType = {
  weapon: 1,
  hat: 2,
  cloth: 3,
  weaponEx: 4,
  hatEx: 5,
  clothEx: 6,
  title: 7,
  broder: 8,
  chat: 9,
  godEquip: 10,
  mount: 11,
  role: 12,
  box: 13,
  companion: 14,
  wing: 15,
  head: 16,
  max: 17,
} as const;
export type SkinType = (typeof SkinType)[keyof typeof SkinType];

/** What is worn over the usual looks of a career. */
export const FASHION_SLOTS: ReadonlySet<number> = new Set([
  SkinType.weaponEx,
  SkinType.hatEx,
  SkinType.clothEx,
]);

/** Worn looks by `SkinType`. */
export type Skins = Readonly<Record<number, number>>;

/** All that shows on a hero. What he has chosen in the wardrobe hides the weapon and the robe that he fights in. */
export function shownLooks(chosen: Skins = {}, gear: Skins = {}): Record<number, number> {
  const { weapon, cloth, role } = SkinType;
  const shown = { ...chosen, ...gear };
  for (const part of [weapon, cloth]) if (chosen[part] || chosen[role]) shown[part] = chosen[part] ?? 0;
  return shown;
}
