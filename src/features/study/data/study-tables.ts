/*
 * Builds the two tables of talents from the short lists in `trees`: one row for each talent with
 * its place in the tree, and one for each of its levels with gain, price and time. A talent's id
 * follows from its part and place alone, and `parents` gives the three parts the same shape. The
 * rest of the exports tell the table tools which columns point to other tables and what a talent
 * can give at most.
 */
import { worthOf } from '#features/equipment/data/equipment-tables';
import type { Parents, TalentLevelRow, TalentRow } from '#features/study/rows';
import { TalentEffect } from '#features/study/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, mostOfEach } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

const { atk, hp, def, atk_bonus, hp_bonus, def_bonus, cri, crd, doe, rec, tha } = AttrNames;
const { all_inc, all_avo, skill_inc, skll_avo, nomal_rat, counter_rat } = AttrNames;

/**
 * A talent has either `attribute` or `effect` with `value`; `textOf` and `levelRow` decide by
 * whether `attribute` is there.
 */
interface Talent {
  name: string;
  icon: string;
  /**
   * Its highest level. It must not be less than `NEEDED`, or the talents above could never be
   * unlocked.
   */
  top: number;
  /** Of the hero, or of something else: then `value` is what each level adds. */
  attribute?: number;
  effect?: TalentEffect;
  value?: number;
}

const hero = (name: string, icon: string, attribute: number, top = 8): Talent => ({
  name,
  icon,
  attribute,
  top,
});
/**
 * `value` is in units of 100,000: 4000 is 4 % a level, and so 20 % at level 5.
 */
const art = (name: string, icon: string, effect: TalentEffect, value: number, top = 5): Talent => ({
  name,
  icon,
  effect,
  value,
  top,
});

const { study, RES_GOT, idle, away } = TalentEffect;

/** Three parts of one tree, which grow alike; each bears more than the one below. */
const trees: Talent[][] = [
  [
    hero('强健体魄', 'skill/heart-plus', hp),
    hero('基础剑术', 'skill/broadsword', atk),
    hero('护甲锻造', 'skill/breastplate', def),
    art('勤学苦读', 'skill/spell-book', study, 4000),
    hero('攻击专精', 'skill/sword-brandish', atk_bonus, 6),
    art('矿脉勘探', 'skill/mining', RES_GOT, 4000),
    art('远行筹备', 'skill/backpack', idle, 3000),
    hero('生命专精', 'skill/heart-tower', hp_bonus, 6),
    hero('防御专精', 'skill/shield-reflect', def_bonus, 6),
    art('守夜人', 'skill/night-sleep', away, 3000),
  ],
  [
    hero('巨人之力', 'skill/muscle-up', atk),
    hero('坚韧之躯', 'skill/body-balance', hp),
    hero('钢铁意志', 'skill/shield', def),
    art('学者之心', 'skill/graduate-cap', study, 5000),
    hero('致命一击', 'skill/bullseye', cri, 6),
    art('深层开采', 'skill/gold-mine', RES_GOT, 5000),
    art('商队护送', 'skill/caravan', idle, 4000),
    hero('暴击强化', 'skill/spiky-explosion', crd, 6),
    hero('身法', 'skill/running-ninja', doe, 6),
    art('星夜兼程', 'skill/night-sky', away, 4000),
  ],
  [
    hero('英雄之血', 'skill/heart-beats', hp, 10),
    hero('英雄之刃', 'skill/winged-sword', atk, 10),
    hero('英雄之盾', 'skill/winged-shield', def, 10),
    art('贤者之智', 'skill/brain', study, 6000),
    hero('普攻强化', 'skill/crossed-swords', nomal_rat, 6),
    art('地心宝藏', 'skill/crystal-cluster', RES_GOT, 6000),
    art('丰收之歌', 'skill/wheat', idle, 5000),
    hero('技能强化', 'skill/magic-swirl', skill_inc, 6),
    hero('全面增伤', 'skill/sword-array', all_inc, 6),
    hero('全面减伤', 'skill/shield-echoes', all_avo, 6),
  ],
];

/** Talents in each part. */
const PLACES = 10;

const NOBODY: Parents = [[-1]];

/** By the place in a part: one of these, or all of those, at level 3. */
const parents: { any?: number[]; all?: number[] }[] = [
  {},
  { any: [1] },
  { any: [1] },
  { any: [2] },
  { any: [2, 3] },
  { any: [3] },
  { any: [4] },
  { any: [5] },
  { any: [6] },
  { all: [7, 9] },
];
const NEEDED = 3;

/**
 * Ids run on from part to part: place 10 of the first is 10, place 1 of the second 11, place 3 of
 * the second 13. Another order or number of talents therefore gives existing ids to other talents.
 */
const idOf = (tree: number, place: number) => (tree - 1) * PLACES + place;

function homeTalentRef(): TalentRow[] {
  return trees.flatMap((talents, i) =>
    talents.map(({ name, icon, attribute }, j): TalentRow => {
      const tree = i + 1;
      const place = j + 1;
      // Places become ids of the same part: `[2, 3]` in the second part gives `[[12, 3], [13,
      // 3]]`.
      const pairs = (list: number[] | undefined): Parents =>
        list ? list.map(parent => [idOf(tree, parent), NEEDED]) : NOBODY;
      const { any, all } = parents[j]!;
      // The children are found by turning `parents` round: place 2 is named by places 4 and 5, so
      // talent 2 gets `[4, 5]`. Nobody names places 8 and 10, which leaves their lists empty.
      const above = parents.flatMap(({ any = [], all = [] }, k) =>
        any.includes(place) || all.includes(place) ? [idOf(tree, k + 1)] : [],
      );
      // The last place leads on to the next part, talent 10 to 11; in the last part it has no
      // child and gets `[-1]`.
      const children = place === PLACES && tree < trees.length ? [idOf(tree + 1, 1)] : above;
      // The bracket at the end of `text` must stay the same as `NEXT` in `effect-text.ts`, which
      // cuts it off at the top level.
      return {
        id: idOf(tree, place),
        name,
        icon,
        text: `${textOf(attribute, talents[j]!.effect)}提高#{1}(下级+#{2})`,
        // The top of a part leads to the next one.
        fatherNode: place === 1 && tree > 1 ? [[idOf(tree - 1, PLACES), NEEDED]] : pairs(any),
        fatherNodeAlso: pairs(all),
        childNode: children.length > 0 ? children : [-1],
      };
    }),
  );
}

/**
 * The type does not demand a name for each attribute, so a new `hero` talent needs its entry here,
 * or its text would begin with "undefined".
 */
const names: Record<number, string> = {
  [atk]: '攻击',
  [hp]: '生命',
  [def]: '防御',
  [atk_bonus]: '攻击加成',
  [hp_bonus]: '生命加成',
  [def_bonus]: '防御加成',
  [cri]: '暴击',
  [crd]: '暴击伤害',
  [doe]: '闪避',
  [rec]: '恢复',
  [tha]: '命中',
  [all_inc]: '全部伤害',
  [all_avo]: '伤害减免',
  [skill_inc]: '技能伤害',
  [skll_avo]: '技能减免',
  [nomal_rat]: '连击',
  [counter_rat]: '反击',
};

const effects: Record<TalentEffect, string> = {
  [study]: '研究速度',
  [RES_GOT]: '矿洞的晶矿产量',
  [idle]: '在线挂机收益',
  [away]: '离线挂机收益',
};

const textOf = (attribute: number | undefined, effect: TalentEffect | undefined) =>
  attribute === undefined ? effects[effect!] : names[attribute]!;

/** Of some a talent gives less than its price would buy: more than 100 % are void, and much comes from elsewhere. */
const shares: Partial<Record<number, number>> = { [nomal_rat]: 0.2, [cri]: 0.4, [doe]: 0.4 };

const MINUTE = 60;

/** Minutes of the first study in each part, and what the last level of its last talent takes more. */
const first = [5, 45, 140];
const LONGER = 3;

function levelRow(talent: Talent, tree: number, place: number, lv: number): TalentLevelRow {
  // How far up the part this level is, from just above 0 to 1. Level 8 of 8 at place 1 gives 0.1,
  // level 1 of 8 at place 2 gives 0.1125, so price and time go on rising from one talent to the
  // next.
  const far = (place - 1 + lv / talent.top) / PLACES;
  const { attribute, effect, value = 0 } = talent;
  // Power depends on part and level, not on place: level 3 in the first part has 6000.
  const power = [2000, 6000, 14_000][tree - 1]! * lv;
  // Power is turned into points by what one point is worth, after the cut in `shares`: 84,000 at
  // level 6 of `nomal_rat` counts as 16,800. Rounding never leaves a level with nothing.
  const pointsOf = (id: number) => Math.max(1, Math.round(((shares[id] ?? 1) * power) / worthOf([[id, 1]])));
  // Gains are totals for the level, not steps: an effect of 4000 stands as 12,000 at level 3. Time
  // is rounded to whole minutes before it becomes seconds: the last level of talent 10 takes 5 · 3
  // · 5 ** 0.25, about 22.4, so 22 minutes or 1320 seconds.
  return {
    id: idOf(tree, place),
    lv,
    ...(attribute === undefined
      ? { effectType: [effect!, value * lv] as const }
      : { attr: [attribute, pointsOf(attribute)] }),
    consume: [ItemIdStatic.ItemIdParkStudy, tidy(40 * tree * (1 + 2 * far) * lv ** 0.6)],
    item: Math.round(first[tree - 1]! * LONGER ** far * lv ** 0.25) * MINUTE,
  };
}

const homeTalentLvRef = (): TalentLevelRow[] =>
  trees.flatMap((talents, i) =>
    talents.flatMap((talent, j) => levels(talent.top).map(lv => levelRow(talent, i + 1, j + 1, lv))),
  );

export const formulas = { homeTalentRef, homeTalentLvRef } satisfies Formulas;

export const references: References = [
  ['homeTalentLvRef.id', 'homeTalentRef.id'],
  ['homeTalentLvRef.attr.0', 'attrRef.id'],
  ['homeTalentLvRef.consume.0', 'itemRef.id'],
];

/**
 * Grouped by talent, since its level rows hold totals of which one applies at a time.
 */
export const highest: Highest = ({ by }, { homeTalentLvRef }) =>
  mostOfEach(
    homeTalentLvRef,
    ({ id }) => id,
    ({ attr }) => by(attr),
  );
