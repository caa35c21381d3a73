/*
 * Generates the pet tables from two short lists, `kinds` and `starSkills`. Each kind is crossed
 * with `forms`, and the id functions give every table the same numbers for the same pet, skill or
 * buff. A pet row leads to its skills by `effect`, and a skill row to its buff by `buffEffect`.
 * Places in the lists become ids, so reordering them renumbers pets and skills.
 */
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { qualityNames } from '#features/equipment/data/equipment-tables';
import type { PetMergeRow, PetRow, PetSkillRow, PetStarRow, PetSuggestRow } from '#features/pets/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { type Highest, most } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

/** A skill of pets: what its buff does at level 1, and what each further level adds. */
interface Skill {
  name: string;
  /** With `#{1}` for the first value; `numType` 1 writes it as a percentage. */
  text: string;
  /**
   * Without the `skill/` folder, which `rowOf` and `buffOf` put in front.
   */
  icon: string;
  type: number;
  attr?: number[];
  /**
   * Values shown as percentages are in thousandths of a percent: 12,000 reads as 12%.
   */
  values: number[];
  /**
   * Needs one number for each entry of `values`, as the two are added by place; 0 keeps a value
   * the same at every level.
   */
  growth: number[];
  /**
   * Goes by place like `values`. Left out, it is [1]: the first value is a percentage and later
   * ones are plain numbers.
   */
  numType?: number[];
}

const ATTRIBUTE = 111;

/**
 * Builds a skill that raises one attribute. Each level adds a quarter of the first value, rounded:
 * 4000 grows by 1000, 300 by 75.
 */
const attribute = (name: string, text: string, icon: string, id: number, value: number): Skill => ({
  name,
  text: `${text}#{1}。`,
  icon,
  type: ATTRIBUTE,
  attr: [id],
  values: [value],
  growth: [Math.round(value / 4)],
});

/** Damage and speed balance each other. */
const kinds: { name: string; kind: string; model: string; icon: string; speed: number; own: Skill }[] = [
  {
    name: '赤尾灵狐',
    kind: '突袭',
    model: 'fox',
    icon: 'fox',
    speed: 1.1,
    own: {
      name: '连击',
      text: '每次攻击有#{1}概率再次出手。',
      icon: 'crossed-claws',
      type: 106,
      values: [12_000],
      growth: [3000],
    },
  },
  {
    name: '夜巡枭',
    kind: '支援',
    model: 'owl',
    icon: 'owl',
    speed: 1,
    own: attribute('夜眼', '主人暴击率提高', 'owl', AttrNames.cri, 4000),
  },
  {
    name: '玄甲龟',
    kind: '守护',
    model: 'turtle',
    icon: 'turtle',
    speed: 0.8,
    own: {
      name: '玄甲',
      text: '主人受到的伤害降低#{1}。',
      icon: 'turtle-shell',
      type: 111,
      attr: [AttrNames.all_avo],
      values: [1500],
      growth: [400],
    },
  },
  {
    name: '月光独角兽',
    kind: '守护',
    model: 'unicorn',
    icon: 'unicorn',
    speed: 0.9,
    own: attribute('月华', '主人每秒恢复生命上限的', 'unicorn', AttrNames.rec, 300),
  },
  {
    name: '霜牙狼',
    kind: '突袭',
    model: 'wolf',
    icon: 'wolf',
    speed: 1.1,
    own: {
      name: '霜牙',
      text: '主人普通攻击有#{1}概率冻结目标#{2}秒。',
      icon: 'direwolf',
      type: 75,
      values: [3000, 1],
      growth: [600, 0],
    },
  },
  {
    name: '幼龙',
    kind: '突袭',
    model: 'dragon',
    icon: 'dragon-face',
    speed: 0.9,
    own: {
      name: '龙息',
      text: '普攻有#{1}概率灼伤目标，每秒#{2}攻击伤害。',
      icon: 'dragon-breath',
      type: 67,
      values: [10_000, 10_000, 4],
      growth: [1000, 2000, 0],
      numType: [1, 1],
    },
  },
  {
    name: '竹影熊猫',
    kind: '守护',
    model: 'panda',
    icon: 'panda',
    speed: 0.8,
    own: {
      name: '竹盾',
      text: '主人生命低于#{1}时，获得生命上限#{2}的护盾。',
      icon: 'bamboo',
      type: 401,
      values: [40_000, 5000, 20],
      growth: [0, 1500, 0],
      numType: [1, 1],
    },
  },
  {
    name: '涅槃雏凤',
    kind: '支援',
    model: 'phoenix',
    icon: 'phoenix-bird',
    speed: 1,
    own: {
      name: '涅槃',
      text: '为主人抵挡一次致命伤害，并恢复#{1}生命。',
      icon: 'burning-embers',
      type: 74,
      values: [10_000],
      growth: [4000],
    },
  },
  {
    name: '裂空虎',
    kind: '突袭',
    model: 'tiger',
    icon: 'tiger-face',
    speed: 1,
    own: attribute('虎跃', '主人连击率提高', 'tiger-head', AttrNames.nomal_rat, 4000),
  },
  {
    name: '林间灵鹿',
    kind: '支援',
    model: 'deer',
    icon: 'deer',
    speed: 1.2,
    own: attribute('轻灵', '主人闪避率提高', 'deer', AttrNames.doe, 3000),
  },
];

/** Of these each pet wins five with its first stars, beginning at another one. */
const starSkills: Skill[] = [
  attribute('利爪', '主人攻击提高', 'claws', AttrNames.atk_bonus, 3000),
  attribute('强健', '主人生命提高', 'hearts', AttrNames.hp_bonus, 3000),
  attribute('硬皮', '主人防御提高', 'shield', AttrNames.def_bonus, 4000),
  attribute('重击', '主人暴击伤害提高', 'bloody-sword', AttrNames.crd, 6000),
  attribute('猎首', '对首领的伤害提高', 'crown', AttrNames.boss_inc, 5000),
  attribute('护主', '宠物造成的伤害提高', 'paw', AttrNames.pet_inc, 8000),
  attribute('通灵', '技能造成的伤害提高', 'magic-swirl', AttrNames.skill_inc, 4000),
  attribute('反扑', '主人反击率提高', 'riposte', AttrNames.counter_rat, 4000),
];

/** The last quality has stars. */
const STARRED = qualityNames.length;
/**
 * Also lengthens `forms`, and with it the highest level of a pet's own skill.
 */
const MOST_STARS = 10;
/**
 * Half of `MOST_STARS`, so the first five stars bring a skill each and the next five raise each of
 * them to level 2.
 */
const WON_SKILLS = 5;

/** Every form of a type: one for each lower quality, then one for each star. */
const forms = Array.from({ length: STARRED + MOST_STARS }, (_, i) => ({
  quality: Math.min(i + 1, STARRED),
  star: Math.max(0, i + 1 - STARRED),
}));

/**
 * Type 1 starts at 11,101 and type 10 at 12,001. Each type has room for 100 forms; more would run
 * into the ids of the next type.
 */
const idOf = (type: number, form: number) => 11_000 + type * 100 + form + 1;
/**
 * Types count from 1, while places in `kinds` count from 0. The rows of all types come out as one
 * flat list.
 */
const typed = <T>(make: (kind: (typeof kinds)[number], type: number) => T[]): T[] =>
  kinds.flatMap((kind, i) => make(kind, i + 1));

function companionStarRef(): PetRow[] {
  return typed(({ name, kind, model, icon }, type) =>
    forms.map(({ quality, star }, form) => ({
      id: idOf(type, form),
      name,
      type,
      typeName: kind,
      quality,
      Mark: type,
      modle: model,
      // They grow.
      zoom: 100 + 4 * quality + star,
      angle: 0,
      icon: `emoji/${icon}`,
    })),
  );
}

/** Share of the owner's attack that a pet does with each blow, in units of 100,000, and what it adds to his attributes. */
const damageOf = (form: number) => 15_000 * 1.09 ** form;
/**
 * Rises faster than the form number: 160 for the first form, 485 for the second.
 */
const shareOf = (form: number) => Math.round(160 * (form + 1) ** 1.6);

/** The level of a pet's own skill rises with every other form. */
const ownLevel = (form: number) => 1 + Math.floor(form / 2);

/**
 * One row for each pet row, under the same id, with its strength, its skills and the price of the
 * next star.
 */
function companionStarLvRef(): PetStarRow[] {
  const { pet_coe, spd_bonus, hp_bonus, atk_bonus, def_bonus } = AttrNames;
  return typed(({ speed }, type) =>
    forms.map(({ quality, star }, form): PetStarRow => {
      const isLast = form === forms.length - 1;
      // Stars can be bought from the last quality on, up to the last form. Lower qualities get no
      // next id and no price here.
      const hasNext = quality === STARRED && !isLast;
      // At 3 stars this gives three skills at level 1; at 6 stars five skills, of which the first
      // is at level 2.
      const won = Array.from({ length: Math.min(star, WON_SKILLS) }, (_, i): [number, number] => {
        const level = star - WON_SKILLS > i ? 2 : 1;
        // The remainder wraps round the eight skills: type 1 takes places 1 to 5 and type 7 takes
        // 7, 0, 1, 2, 3.
        return [starSkillId((type + i) % starSkills.length, level), level];
      });
      // A star costs copies of the same pet without stars: one each up to the fifth star, two each
      // after it. Damage is divided by speed, so a fast pet hits more weakly: in the first form
      // speed 1.1 gives 13,636 and speed 0.8 gives 18,750.
      return {
        id: idOf(type, form),
        companion: idOf(type, form),
        lv: star,
        upId: hasNext ? idOf(type, form + 1) : 0,
        consume: hasNext ? [[idOf(type, STARRED - 1), star < 5 ? 1 : 2]] : [],
        effect: [[ownSkillId(type, ownLevel(form)), ownLevel(form)], ...won],
        injuryCoefficient: [pet_coe, Math.round(damageOf(form) / speed)],
        attackSpeed: [spd_bonus, Math.round(speed * 100_000)],
        attr: [hp_bonus, atk_bonus, def_bonus].map(id => [id, shareOf(form)]),
      };
    }),
  );
}

/**
 * Own skills start at 101 for type 1, level 1. A twentieth type would reach 2001, where the star
 * skills begin.
 */
const ownSkillId = (type: number, level: number) => type * 100 + level;
/**
 * `skill` is a place counted from 0, unlike `type`. The last digit is the level, so there is room
 * for nine levels.
 */
const starSkillId = (skill: number, level: number) => 2000 + skill * 10 + level;

/** Keys of their buffs. */
const ownBuff = (type: number) => 22_000 + type;
/**
 * Own buffs start at 22,001 and star buffs at 22,101, which leaves room for 100 types before they
 * meet.
 */
const starBuff = (skill: number) => 22_101 + skill;

function rowOf(skill: Skill, id: number, buff: number, level: number, quality: number): PetSkillRow {
  const { name, text, icon, values, growth, numType = [1] } = skill;
  // Level 1 has the plain values. The fox's own skill at level 3 has 12,000 + 3000 * 2 = 18,000.
  const grown = values.map((value, i) => value + growth[i]! * (level - 1));
  // Fills in the grown values one after the other, so 18,000 becomes 18%. A value without a
  // placeholder, such as the dragon's third, leaves the text as it is.
  const written = grown.reduce(
    (filled, value, i) => filled.replace(`#{${i + 1}}`, numType[i] === 1 ? `${value / 1000}%` : `${value}`),
    text,
  );
  // The buff key comes first and the values for this level follow it.
  return { id, name, text: written, icon: `skill/${icon}`, quality, buffEffect: [[buff, ...grown]] };
}

/**
 * Has to cover every level that `effect` can name, so the number of own levels is taken from the
 * last form. Own skills gain a quality with each level, up to 6.
 */
function companionSkillRef(): PetSkillRow[] {
  const own = typed(({ own }, type) =>
    Array.from({ length: ownLevel(forms.length - 1) }, (_, i) =>
      rowOf(own, ownSkillId(type, i + 1), ownBuff(type), i + 1, Math.min(1 + i, 6)),
    ),
  );
  // Two levels are enough, as stars raise a won skill once. They get qualities 4 and 5.
  const won = starSkills.flatMap((skill, i) =>
    [1, 2].map(level => rowOf(skill, starSkillId(i, level), starBuff(i), level, 3 + level)),
  );
  return [...own, ...won];
}

/** Several pets may bring the same. */
const buffOf = ({ name, text, icon, type, attr = [], values, numType = [1] }: Skill, key: number) => ({
  key,
  type,
  name,
  text,
  numType,
  icon: `skill/${icon}@green`,
  attr,
  addAttr: values,
  sustainTime: -1,
  specialEffects: '',
  target: 0,
  superposition: 5,
});

/**
 * One row for each skill, not for each level: it holds the level 1 values and the unfilled text,
 * while the skill rows carry the grown values.
 */
function petBuffs(): SkillBuffRow[] {
  return [
    ...kinds.map(({ own }, i) => buffOf(own, ownBuff(i + 1))),
    ...starSkills.map((skill, i) => buffOf(skill, starBuff(i))),
  ];
}

/** The main line, the idle rewards and summons. */
const ways = [1, 2, 5];

/**
 * Built from the pet rows, so every form of a pet is also an item under the same id.
 */
function petItems(): ItemRow[] {
  return companionStarRef().map(({ id, name, quality, icon }) => ({
    id,
    name,
    type: ItemType.ItemTypeCompanion,
    quality,
    icon,
    itemWay: ways,
    manual: `${qualityNames[quality - 1]}宠物，可协助战斗。`,
  }));
}

/**
 * Ids count from 1, to match `quality` in the pet rows.
 */
const companionQualityRef = () => qualityNames.map((qualityName, i) => ({ id: i + 1, qualityName }));

/** So many of the best pets without stars, of each of two other types, make one of the first quality with stars. */
const FUSED = 3;

function companionMergeRef(): PetMergeRow[] {
  return typed((_, type) => {
    // The next two types, starting again after the last: type 1 needs 2 and 3, type 10 needs 1 and
    // 2.
    const others = [1, 2].map(step => ((type - 1 + step) % kinds.length) + 1);
    // Forms count from 0, so `STARRED - 2` is the quality below the last and `STARRED - 1` the
    // last one without stars. Six pets go in and one comes out.
    const cost = others.map((other): [number, number] => [idOf(other, STARRED - 2), FUSED]);
    return [{ id: type, reward: idOf(type, STARRED - 1), cost }];
  });
}

/** By the places of the pets in `kinds`; the first one fights. */
const lineUps = [
  { name: '疾风突袭', text: '普通攻击流', pets: [1, 5, 9, 2, 10] },
  { name: '铜墙铁壁', text: '生存流', pets: [7, 3, 4, 8, 10] },
  { name: '烈焰焚天', text: '持续伤害流', pets: [6, 1, 5, 2, 8] },
  { name: '生生不息', text: '恢复流', pets: [4, 8, 3, 6, 7] },
  { name: '攻守兼备', text: '适合推关', pets: [6, 9, 3, 8, 2] },
];

/**
 * The numbers in `lineUps` are types counted from 1, so they must follow any change of order in
 * `kinds`. Each stands for that pet in the last quality without stars.
 */
const companionPositionRef = (): PetSuggestRow[] =>
  lineUps.map(({ name, text, pets }, i) => ({
    id: i + 1,
    name,
    text,
    pets: pets.map(type => idOf(type, STARRED - 1)),
  }));

/**
 * The keys ending in `.pets` hold rows for tables that `references` names without that ending.
 */
export const formulas = {
  companionStarRef,
  companionStarLvRef,
  companionSkillRef,
  companionQualityRef,
  companionMergeRef,
  companionPositionRef,
  'skillbuffRef.pets': petBuffs,
  'itemRef.pets': petItems,
} satisfies Formulas;

/**
 * Each pair leads from a column to the one where its value is found. An ending of `.0` means the
 * first part of an entry: in `consume` the item id, not the amount.
 */
export const references: References = [
  ['companionStarRef.id', 'itemRef.id'],
  ['companionStarLvRef.companion', 'companionStarRef.id'],
  ['companionStarLvRef.consume.0', 'itemRef.id'],
  ['companionStarLvRef.effect.0', 'companionSkillRef.id'],
  ['companionStarLvRef.attr.0', 'attrRef.id'],
  ['companionMergeRef.reward', 'companionStarRef.id'],
  ['companionMergeRef.cost.0', 'itemRef.id'],
  ['companionPositionRef.pets', 'companionStarRef.id'],
  ['companionSkillRef.buffEffect.0', 'skillbuffRef.key'],
];

/**
 * Goes through the skill rows rather than the buff rows, so the grown values of higher levels
 * count too.
 */
export const highest: Highest = ({ byBuff }, tables) =>
  most(tables.companionSkillRef.map(({ buffEffect }) => byBuff(buffEffect[0])));
