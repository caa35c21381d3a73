import { BuffType } from '#battle/buffs/buff-type';
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { FighterRecord } from '#messages/records/fight-record';
import { AttrNames } from '#state/public-def/attributes';
import { WHOLE } from '#state/utils/number-texts';
import { tables } from './tables';

// What buffs are worth in fights that are decided here, as shares of the strength of a fighter without any bonus.
// `tests/pace/duels` has measured it: so much stronger a hero has to be for `beats` to let him win as often as he does
// with the buff when two equal heroes really fight.

const { all_avo, all_inc, atk_bonus, counter_rat, crd, cri, def_bonus, doe } = AttrNames;
const { hp_bonus, nomal_rat, pet_inc, rec, skill_inc, spd_bonus } = AttrNames;

/** Of the whole attribute. */
const attributes: Readonly<Record<number, number>> = {
  [hp_bonus]: 0.9,
  [atk_bonus]: 1,
  [def_bonus]: 0.38,
  [spd_bonus]: 0.2,
  [doe]: 0.8,
  [nomal_rat]: 0.2,
  [counter_rat]: 0.15,
  [skill_inc]: 0.63,
  [pet_inc]: 0.35,
  [cri]: 0.35,
  [crd]: 0.06,
  [all_inc]: 1.5,
  [all_avo]: 2,
  [rec]: 12,
};

const rows = new Map((tables.skillbuffRef ?? []).map(row => [row.key, { attr: [], ...row }]));

type Worth = (values: readonly number[], row: SkillBuffRow, fighter: FighterRecord) => number;

const ofAttributes: Worth = (values, { attr }) =>
  attr.reduce((sum, id, i) => sum + ((values[i] ?? 0) / WHOLE) * (attributes[id] ?? 0), 0);

/** Raises the damage and the speed of pets, if he has any of those types. */
const ofPets: Worth = ([damage = 0, speed = 0], { addAttr: types }, { companions = [] }) => {
  const isRaised = companions.some(({ id }) =>
    tables.companionStarRef.some(pet => pet.id === id && types.includes(pet.type)),
  );
  return isRaised ? (0.1 * (damage + speed)) / WHOLE : 0;
};

/** Where the values are always those of the row. */
const always =
  (worth: number): Worth =>
  () =>
    worth;

/** By the kind of the buff. */
const kinds: Readonly<Record<number, Worth>> = {
  [BuffType.attr]: ofAttributes,
  111: ofAttributes,
  220: ofAttributes,
  501: ofAttributes,
  [BuffType.cwsx]: ofPets,
  [BuffType.cwlj]: ([chance = 0]) => (0.65 * chance) / WHOLE,
  [BuffType.jdsh]: ([lessened = 0]) => (0.95 * lessened) / WHOLE,
  // Saves his life once.
  [BuffType.myzm]: ([recovered = 0]) => 0.03 + (0.21 * recovered) / WHOLE,
  // Attacks of the weapon burn, or freeze. A shield comes when he is weak.
  67: ([chance = 0, damage = 0, seconds = 0]) => (0.12 * chance * damage * seconds) / WHOLE ** 2,
  75: ([chance = 0, seconds = 0]) => (0.45 * chance * seconds) / WHOLE,
  401: ([, shield = 0]) => (0.53 * shield) / WHOLE,
  // Those that players choose for the fights of a mode. Kind 304, which gains by each kill, is in none of these choices.
  20: always(0.03),
  33: always(0.13),
  34: always(0.04),
  47: always(0.09),
  // Counts against bosses, and is chosen only where there are no others: in the team challenge.
  49: always(0.02),
  57: always(0.04),
  63: always(0.14),
  202: always(0.055),
  206: always(0.11),
  306: always(0.05),
  727: always(0.055),
};

/** Buffs that the client adds by what else stands in a record. Their features tell of them. */
export const impliedBuffs: ((fighter: FighterRecord) => readonly number[])[] = [];

/**
 * Most of what buffs give is added to what the fighter has already. The better he is equipped, the less each changes; his
 * bonus on attack tells how well.
 */
const equippedBy = ({ attrs }: FighterRecord): number => 1 + (attrs?.[atk_bonus] ?? 0) / WHOLE;

/** How many times as strong his buffs make a fighter. */
export function worthOfBuffs(fighter: FighterRecord): number {
  const equipped = equippedBy(fighter);
  let sum = 0;
  let lessened = 0;
  const implied = impliedBuffs.flatMap(of => of(fighter)).map(key => ({ value: [key] }));
  for (const { value: [key, ...own] = [] } of [...(fighter.buffs ?? []), ...implied]) {
    const row = rows.get(key!);
    const worth = row && kinds[row.type]?.(own.length > 0 ? own : row.addAttr.map(Number), row, fighter);
    if (!worth) continue;
    // Buffs that spare him blows change as much for everybody. Of those that lessen them the strongest counts alone.
    if (row.type === BuffType.jdsh) lessened = Math.max(lessened, worth);
    else sum += row.type === BuffType.myzm ? worth : worth / equipped;
  }
  return 1 + sum + lessened;
}
