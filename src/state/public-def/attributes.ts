/**
 * Holds attribute ids under two sets of names, and the numbers of the attribute sources. The names
 * here are common to both sets; 55 to 57 are left out because the sets differ there. `attrNameOf`
 * leads from an id back to its record field.
 */
const shared = {
  atk: 1,
  hp: 2,
  def: 3,
  spd: 4,
  hp_bonus: 5,
  atk_bonus: 6,
  def_bonus: 7,
  spd_bonus: 8,
  tha: 9,
  doe: 10,
  nomal_coe: 11,
  counter_coe: 12,
  combo_coe: 13,
  nomal_rat: 14,
  counter_rat: 15,
  nomal_avo: 16,
  counter_avo: 17,
  combo_avo: 18,
  skill_inc: 19,
  skll_avo: 20,
  pet_coe: 21,
  pet_spd: 22,
  pet_inc: 23,
  pet_avo: 24,
  counter_cd: 25,
  combo_cd: 26,
  cri: 27,
  skill_cri: 28,
  crd: 29,
  skill_crd: 30,
  crd_avo: 31,
  skill_crd_avo: 32,
  boss_inc: 33,
  all_inc: 34,
  all_avo: 35,
  rec: 36,
  cure: 37,
  cure_am: 38,
  swing: 39,
  stun: 40,
  stun_avo: 41,
  swing_cd: 42,
  stun_cd: 43,
  swing_time: 44,
  stun_time: 45,
  fin_hp: 46,
  fin_atk: 47,
  fin_def: 48,
  fin_spd: 49,
  hp_bonus1: 50,
  atk_bonus1: 51,
  def_bonus1: 52,
  spd_bonus1: 53,
  spd_mv_bonus1: 54,
  add_rec: 58,
  summon_atk: 59,
  summon_atk_spd: 60,
  ignore_beat: 61,
  ignore_counter_hurt: 62,
} as const;

/** Attribute ids of attribute maps and of attribute pairs in configuration rows. */
export const AttrType = { ...shared, shield: 55, pvp_inc: 56, pvp_avo: 57 } as const;
/**
 * Shares its name with the constant, so one import gives both the values and the union of ids.
 */
export type AttrType = (typeof AttrType)[keyof typeof AttrType];

/** The same ids by the field names of the attribute record, which has no field for 55. */
export const AttrNames = { ...shared, pvp_add_atk: 56, pvp_avo_atk: 57 } as const;
export type AttrNames = (typeof AttrNames)[keyof typeof AttrNames];

/**
 * Built once on load. Ids must stay unique within `AttrNames`: of two names with one id, the later
 * would replace the earlier.
 */
const attrNameById: ReadonlyMap<number, keyof typeof AttrNames> = new Map(
  Object.entries(AttrNames).map(([name, id]) => [id, name as keyof typeof AttrNames]),
);

/**
 * 56 gives `pvp_add_atk`, not the `pvp_inc` of `AttrType`; 55 and unknown ids give undefined.
 */
export function attrNameOf(id: number): keyof typeof AttrNames | undefined {
  return attrNameById.get(id);
}

/** The sources into which the server splits a player's attributes. */
export const PlayerAttrCategory = {
  all: 0,
  role: 1,
  equip: 2,
  skill: 3,
  telent: 4,
  companion: 5,
  mount: 6,
  handbook: 7,
  godEquip: 8,
  home: 9,
  homePray: 10,
  relique: 11,
  title: 12,
  homeManor: 13,
  homePractise: 14,
  holyEquip: 15,
  forever: 16,
  skin: 17,
  wing: 18,
  fish: 19,
  equipUpgrade: 20,
  soulSpirit: 21,
  collection: 22,
} as const;
/**
 * These numbers overlap with attribute ids: 2 is `equip` here but `hp` there. The compiler accepts
 * either where the values coincide, so don't mix them.
 */
export type PlayerAttrCategory = (typeof PlayerAttrCategory)[keyof typeof PlayerAttrCategory];
