/*
 * Turns the hand-written trees of talents into rows for talent types, talents and talent levels,
 * and into the skills and buffs behind those talents that act in fights. The trees are first
 * flattened into one list of seats, and the row builders work from that list or from the trees and
 * buff kinds themselves. Ids are computed from positions in these lists, so their order ties the
 * tables to each other and to the careers that open the trees. The last function reads the
 * finished tables back to find the highest total that a career's talents can reach.
 */
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { formulas as equipmentTables, worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import { TALENT_DROP } from '#features/role/items';
import type { TalentLevelRow, TalentRow } from '#features/role/talent/talent-lookup';
import { AttrNames } from '#state/public-def/attributes';
import { revealNum } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { type Highest, most, mostOfEach } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

/**
 * Pairs for one seat: a seat number in the same tree, -1 at the root, and a level of that seat.
 * The level must stay within maxOf: 10 for seat 1, 5 for the others.
 */
type Parents = TalentRow['fatherNode'];

/** Of a tree of six seats and of one of eight, whose last seat takes an awakened career. */
const shapes: Record<6 | 8, Parents[]> = {
  6: [
    [[-1, 0]],
    [[1, 3]],
    [[1, 3]],
    [[2, 3]],
    [[3, 3]],
    [
      [4, 5],
      [5, 5],
    ],
  ],
  8: [
    [[-1, 0]],
    [[1, 3]],
    [[2, 3]],
    [[2, 3]],
    [[3, 3]],
    [[4, 3]],
    [
      [5, 5],
      [6, 5],
    ],
    [[1, 10]],
  ],
};

/** What a level of a talent adds, or the buff that it brings into fights. */
interface Talent {
  name: string;
  icon: string;
  /**
   * Exactly one of this and `buff` must be set. It is tested for truth, so an id of 0 would count
   * as unset and the level table would then look for a buff.
   */
  attribute?: number;
  /**
   * A buff gives no attribute; its levels point to skills instead.
   */
  buff?: keyof typeof buffs;
}

/** Talents of this kind: what a level adds, in units of 100,000. */
const shares: Partial<Record<number, number>> = {
  [AttrNames.hp_bonus]: 500,
  [AttrNames.atk_bonus]: 500,
  [AttrNames.def_bonus]: 600,
  [AttrNames.all_inc]: 250,
  [AttrNames.all_avo]: 100,
};
/**
 * For attributes without a share of their own. Five levels of such a talent add 2000, which is 2%.
 */
const SHARE = 400;

/** Their values at level 1, and by what the first one grows. `text` names that one. */
const buffs = {
  burn: {
    type: 67,
    values: [8000, 10_000, 4],
    growth: 3000,
    text: '普通攻击灼伤目标的概率#{1}，持续造成伤害。',
  },
  freeze: { type: 75, values: [2000, 1], growth: 800, text: '普通攻击冻结目标1秒的概率#{1}。' },
  shield: {
    type: 401,
    values: [30_000, 6000, 20],
    growth: 5000,
    text: '生命低于警戒线时，获得一层护盾，警戒线#{1}。',
  },
  rebirth: { type: 74, values: [10_000], growth: 4000, text: '抵挡一次致命伤害，生命恢复#{1}。' },
  guard: {
    type: 111,
    attr: [AttrNames.all_avo],
    values: [1000],
    growth: 400,
    text: '受到的伤害减免#{1}。',
  },
} satisfies Record<string, { type: number; attr?: number[]; values: number[]; growth: number; text: string }>;

const plain = (name: string, icon: string, attribute: number): Talent => ({ name, icon, attribute });
const skilled = (name: string, icon: string, buff: keyof typeof buffs): Talent => ({ name, icon, buff });

const { hp_bonus, atk_bonus, def_bonus, tha, doe, nomal_rat, counter_rat, skill_inc, skll_avo } = AttrNames;
const { pet_inc, cri, crd, boss_inc, all_inc, all_avo, rec, stun, stun_avo } = AttrNames;

/**
 * One tree for all careers, one for each family, and one for each branch of a family, which takes the drops of weeks.
 */
const trees: { name: string; price: number; points: number; talents: Talent[] }[] = [
  {
    name: '冒险',
    price: 2,
    points: 0,
    talents: [
      plain('强健体魄', 'muscle-up', hp_bonus),
      plain('利刃', 'sword-slice', atk_bonus),
      plain('厚甲', 'breastplate', def_bonus),
      plain('精准', 'bullseye', tha),
      plain('坚韧', 'brain', stun_avo),
      plain('伙伴之心', 'paw', pet_inc),
    ],
  },
  {
    name: '剑术',
    price: 32,
    points: 10,
    talents: [
      plain('剑术精通', 'crossed-swords', atk_bonus),
      plain('疾风连斩', 'quick-slash', nomal_rat),
      plain('战斗恢复', 'healing', rec),
      plain('反击姿态', 'riposte', counter_rat),
      plain('铁壁', 'shield', all_avo),
      plain('剑意', 'lion', all_inc),
    ],
  },
  {
    name: '奥术',
    price: 32,
    points: 10,
    talents: [
      plain('奥术精通', 'magic-swirl', atk_bonus),
      plain('法术增幅', 'crystal-wand', skill_inc),
      plain('魔力护体', 'magic-shield', skll_avo),
      plain('咒术暴击', 'heavy-lightning', cri),
      plain('冥想', 'meditation', rec),
      plain('元素共鸣', 'aura', all_inc),
    ],
  },
  {
    name: '枪械',
    price: 32,
    points: 10,
    talents: [
      plain('枪械精通', 'revolver', atk_bonus),
      plain('弱点瞄准', 'crosshair', cri),
      plain('灵活走位', 'dodging', doe),
      plain('穿甲弹', 'bullets', crd),
      plain('轻装', 'boots', hp_bonus),
      plain('火力压制', 'gunshot', all_inc),
    ],
  },
  {
    name: '剑豪',
    price: 1280,
    points: 25,
    talents: [
      plain('剑心', 'winged-sword', atk_bonus),
      plain('连环剑', 'sword-spin', nomal_rat),
      plain('破绽', 'bloody-sword', cri),
      plain('剑气纵横', 'sword-brandish', crd),
      plain('巨兽猎人', 'crown', boss_inc),
      plain('身轻如燕', 'sprint', doe),
      skilled('燃焰之剑', 'fire-wave', 'burn'),
      skilled('不屈剑魂', 'angel-wings', 'rebirth'),
    ],
  },
  {
    name: '守护',
    price: 1280,
    points: 25,
    talents: [
      plain('圣盾术', 'templar-shield', def_bonus),
      plain('盾击', 'shield-bash', stun),
      plain('反震', 'riposte', counter_rat),
      plain('生命祝福', 'hearts', hp_bonus),
      plain('抗魔', 'checked-shield', skll_avo),
      plain('圣光恢复', 'healing', rec),
      skilled('神圣庇护', 'holy-symbol', 'shield'),
      skilled('钢铁之躯', 'heavy-helm', 'guard'),
    ],
  },
  {
    name: '烈焰',
    price: 1280,
    points: 25,
    talents: [
      plain('火焰掌控', 'flame', atk_bonus),
      plain('灼热', 'small-fire', skill_inc),
      plain('爆燃', 'explosion-rays', crd),
      plain('余烬', 'burning-embers', cri),
      plain('炎龙之怒', 'dragon-head', boss_inc),
      plain('火环', 'fire-ring', all_avo),
      skilled('引燃', 'fire-wave', 'burn'),
      skilled('浴火重生', 'angel-wings', 'rebirth'),
    ],
  },
  {
    name: '寒霜',
    price: 1280,
    points: 25,
    talents: [
      plain('寒冰掌控', 'snowflake-1', atk_bonus),
      plain('冰枪', 'ice-spear', crd),
      plain('凛冽', 'frozen-orb', skill_inc),
      plain('冰肌', 'ice-shield', def_bonus),
      plain('冷静', 'brain', tha),
      plain('霜星', 'star-formation', cri),
      skilled('极寒', 'snowflake-1', 'freeze'),
      skilled('寒冰护甲', 'ice-shield', 'shield'),
    ],
  },
  {
    name: '狙击',
    price: 1280,
    points: 25,
    talents: [
      plain('鹰眼', 'eye-target', tha),
      plain('致命一击', 'crosshair', cri),
      plain('贯穿', 'supersonic-bullet', crd),
      plain('速射', 'bullets', nomal_rat),
      plain('猎杀', 'wolf-head', boss_inc),
      plain('隐匿身形', 'dodge', doe),
      skilled('定身弹', 'lightning-bow', 'freeze'),
      skilled('烟幕', 'aura', 'guard'),
    ],
  },
  {
    name: '重火',
    price: 1280,
    points: 25,
    talents: [
      plain('重炮精通', 'cannon-shot', atk_bonus),
      plain('爆破', 'grenade', crd),
      plain('连射', 'machine-gun', nomal_rat),
      plain('重装', 'heavy-helm', hp_bonus),
      plain('攻坚', 'rocket', boss_inc),
      plain('震荡弹', 'explosion-rays', stun),
      skilled('燃烧弹', 'fire-ring', 'burn'),
      skilled('能量护盾', 'embrassed-energy', 'shield'),
    ],
  },
];

/** The first seat takes more levels than the others. */
const maxOf = (seat: number) => (seat === 1 ? 10 : 5);
/**
 * Tree 5, seat 7 gives 507. Seats must stay below 100, or they would run into the next tree.
 */
const idOf = (type: number, seat: number) => type * 100 + seat;

/** Further from the root, more points must have been spent; for the last levels of a talent some more. */
const pointsFor = (tree: number, seat: number, level: number): number =>
  tree + (seat === 8 ? 70 : 3 * Math.max(0, seat - 3)) + (level > 4 && seat > 1 && seat < 8 ? 4 : 0);

interface Seat {
  talent: Talent;
  type: number;
  seat: number;
  /**
   * Drops for the first level; level n costs n times as much.
   */
  price: number;
  /**
   * Points that the tree asks for at its first seats, before pointsFor adds its share for the seat
   * and level.
   */
  points: number;
}

/**
 * Types count from 1 in the order of `trees`, and talentTypesOf in the career tables relies on
 * that order: the second family's first branch opens 5 + 2 * 1 + 0 = 7, the seventh tree here.
 * Moving a tree would hand it to other careers.
 */
const seats: Seat[] = trees.flatMap(({ talents, price, points }, tree) =>
  talents.map((talent, i) => ({ talent, type: tree + 1, seat: i + 1, price, points })),
);

function roleTalentRef(): TalentRow[] {
  return seats.map(({ talent: { name, icon }, type, seat }) => {
    // The cast hides the rule that a tree has six or eight talents; with another count there is no
    // shape, and reading the seat from it throws.
    const shape = shapes[trees[type - 1]!.talents.length as 6 | 8];
    return { id: idOf(type, seat), type, seat, name, icon: `skill/${icon}`, fatherNode: shape[seat - 1]! };
  });
}

// Talents with a buff: each level is a skill of its own.

const FIRST_SKILL = 70_001;
/**
 * Buff keys follow the order of `buffs`: burn is 23001, guard 23005. talentSkills counts with
 * Object.keys and talentBuffs with Object.values, which run in the same order. A kind put in
 * between shifts the keys after it.
 */
const FIRST_BUFF = 23_001;
/**
 * The place in this list is part of the skill id. It holds the very objects of `seats`, because
 * the level table looks its seat up by identity.
 */
const carriers = seats.filter(({ talent }) => talent.buff);
const kinds = Object.keys(buffs);

/**
 * Ten ids are set aside for each carrier, so up to ten levels fit without overlap. Carrier 2 at
 * level 3 gives 70001 + 20 + 2 = 70023.
 */
const skillId = (carrier: number, level: number) => FIRST_SKILL + carrier * 10 + level - 1;
/**
 * Values count in units of 100,000, so 8000 becomes 8%.
 */
const percent = (value: number) => `${value / 1000}%`;

/**
 * Only the first value grows, the rest stay as they are. Burn at level 3 gives 8000 + 2 * 3000 =
 * 14,000, followed by 10,000 and 4.
 */
const valuesOf = (buff: keyof typeof buffs, level: number): number[] => {
  const { values, growth } = buffs[buff];
  return values.map((value, i) => (i === 0 ? value + growth * (level - 1) : value));
};

/**
 * The effect starts with the buff's key, followed by its values at that level: shield at level 2
 * gives 23003, 35,000, 6000 and 20. The text keeps its #{1} here, while the level table fills it
 * in.
 */
function talentSkills(): SkillRow[] {
  // Any seat but the first has the same number of levels, so seat 2 stands for all carriers. A
  // buff in seat 1 would have ten levels but only five skills.
  return carriers.flatMap(({ talent: { name, icon, buff } }, carrier) =>
    Array.from({ length: maxOf(2) }, (_, i) => ({
      Id: skillId(carrier, i + 1),
      name,
      type: 10,
      icon: `skill/${icon}`,
      equipQualityId: i + 2,
      effect: [FIRST_BUFF + kinds.indexOf(buff!), ...valuesOf(buff!, i + 1)],
      txt: buffs[buff!].text,
      attackScope: 0,
      skillAction: '',
      skillCd: 0,
      specialEffects: '',
    })),
  );
}

/**
 * One row for each kind, however many talents share it. It holds the values of level 1; those of
 * higher levels are in the effects of the skills.
 */
function talentBuffs(): SkillBuffRow[] {
  return Object.values(buffs).map((buff, i) => ({
    key: FIRST_BUFF + i,
    type: buff.type,
    name: '天赋',
    text: buff.text,
    numType: [1],
    icon: 'skill/meditation@gold',
    attr: 'attr' in buff ? buff.attr : [],
    addAttr: buff.values,
    sustainTime: -1,
    specialEffects: '',
    target: 0,
    superposition: 5,
  }));
}

/** What a buff is worth in a fight, by its level. */
const BUFF_WORTH = 1500;

/**
 * Each talent gets a row for level 0 too, so seat 1 has eleven rows and the others six. `attr` is
 * the total at the level, while `ComatRef` is what this one level gains.
 */
function roleTalentLevelRef(): TalentLevelRow[] {
  const names = new Map(equipmentTables.attrRef().map(({ id, name }) => [id, name]));
  return seats.flatMap(source => {
    // Kept whole, since carriers.indexOf below finds only the same object; a copy would give -1
    // and a wrong skill id.
    const { talent, type, seat, price, points } = source;
    const { attribute, buff } = talent;
    const most = maxOf(seat);
    return Array.from({ length: most + 1 }, (_, level): TalentLevelRow => {
      const share = attribute ? (shares[attribute] ?? SHARE) : 0;
      const attr: AttrPair[] = attribute && level > 0 ? [[attribute, share * level]] : [];
      // Level 0 gives nothing yet, so its text shows what level 1 will bring.
      const shown = Math.max(1, level);
      const text = attribute
        ? `${names.get(attribute)}提高${revealNum(attribute, share * shown, true)}。`
        : buffs[buff!].text.replace('#{1}', percent(valuesOf(buff!, shown)[0]!));
      // For seat 7 of a branch tree, level 5 asks for 25 + 12 + 4 = 41 points. The price is for
      // the next level, so the row of level 0 asks for the price once, that of level 4 five times,
      // and the last row has none.
      return {
        id: idOf(type, seat),
        level,
        talentMax: pointsFor(points, seat, level),
        ...(level < most && {
          consume: [TALENT_DROP, price * (level + 1)],
        }),
        attr,
        skill: buff && level > 0 ? skillId(carriers.indexOf(source), level) : 0,
        text,
        ComatRef: level === 0 ? 0 : attribute ? Math.round(worthOf([[attribute, share]])) : BUFF_WORTH,
      };
    });
  });
}

const roleTalentTypeRef = () => trees.map(({ name }, i) => ({ id: i + 1, name }));

export const formulas = {
  roleTalentTypeRef,
  roleTalentRef,
  roleTalentLevelRef,
  'skillRef.talents': talentSkills,
  'skillbuffRef.talents': talentBuffs,
} satisfies Formulas;

export const references: References = [
  ['roleTalentLevelRef.id', 'roleTalentRef.id'],
  ['roleTalentLevelRef.consume.0', 'itemRef.id'],
];

/** By all talents of the career that has most. */
export const highest: Highest = ({ by, byBuff }, tables) => {
  // Talents and skills may be absent from the tables and then count as empty; the careers must be
  // there.
  const { roleRef, roleTalentRef = [], roleTalentLevelRef = [], skillRef = [] } = tables;
  const skills = new Map(skillRef.map(({ Id, effect }) => [Id, effect]));
  const careers = roleRef.map(({ openTalentType }) => {
    // All trees of a career count together: from its third stage on that makes 6 + 6 + 8 = 20
    // talents.
    const talents = roleTalentRef.filter(({ type }) => openTalentType.includes(type)).map(({ id }) => id);
    // Rows are grouped by talent, as levels hold totals and must not be added up. `attr` has one
    // pair at most; at level 0 and for buffs it has none, and `by` gets undefined. Likewise
    // `byBuff` where the skill is 0.
    return mostOfEach(
      roleTalentLevelRef.filter(({ id }) => talents.includes(id)),
      ({ id }) => id,
      ({ attr, skill }) => by(attr[0]) + byBuff(skills.get(skill)),
    );
  });
  return most(careers);
};
