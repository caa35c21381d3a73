/*
 * Generates the tables of ordinary wings from a few short lists: suits, qualities, main attributes
 * and sub-attributes. Each piece is a combination of suit, position and quality, and its id is
 * computed from these three, so looks, book pages, gifts and items can name pieces without looking
 * them up. Values grow by a fixed factor or amount for each quality step, and `points` turns a
 * budget into the value of a given attribute. Set rows are the exception among the ids: they are
 * numbered in the order they are built, and the book reads them from there. `highest` works on the
 * finished rows to estimate the most that wings can give.
 */
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { formulas as equipmentTables, points } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import {
  CUSTOM_WING,
  ETERNAL_WING_CHOICE,
  GREAT_CUSTOM_WING,
  GREAT_WING_CHOICE,
  SUPREME_WING_CHOICE,
  WING_CHOICE,
  WING_DUST,
  WING_FAVOUR,
} from '#features/wings/items';
import {
  LookType,
  type MainLibraryRow,
  type SubLibraryRow,
  type WingBookRow,
  type WingLookRow,
  type WingParameter,
  type WingPieceRow,
  type WingSetRow,
  type WingShowRow,
  type WingSuitRow,
} from '#features/wings/rows';
import { POSITIONS, SCHEMES, WingEquipPosName } from '#features/wings/wing-lookup';
import { AttrNames } from '#state/public-def/attributes';
import { ItemType } from '#state/public-def/items';
import { WING_BOX } from '#state/public-def/materials';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, most, sum } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

const { atk, hp, def, atk_bonus, hp_bonus, def_bonus, all_inc, cri } = AttrNames;
const { all_avo, crd, nomal_rat, counter_rat, doe, tha, skill_inc, skll_avo } = AttrNames;

interface Suit {
  name: string;
  sign: string;
  /** What two and four pieces add; the suit that has nothing for four does more with six. */
  bonus: number;
  /**
   * Each number here becomes a set row of its own, with a value in proportion to it.
   */
  pairs: (2 | 4)[];
  /** What six pieces do in fights; the first value grows with the quality. */
  buff: { type: number; attr?: number[]; values: number[]; growth: number; text: string; short: string };
  look: { name: string; model: string };
}

/**
 * The place in this list plus one is the suit id, which goes into piece ids, buff keys and look
 * ids. Reordering would therefore turn existing pieces into those of another suit, and `STARS`
 * below would point to a different one.
 */
const suits: Suit[] = [
  {
    name: '晨曦',
    sign: 'feathered-wing',
    bonus: atk_bonus,
    pairs: [2, 4],
    buff: {
      type: 74,
      values: [10_000],
      growth: 5000,
      text: '抵挡一次致命伤害，并恢复#{1}生命。',
      short: '抵挡致命伤害',
    },
    look: { name: '晨曦之翼', model: 'wing_5' },
  },
  {
    name: '霜语',
    sign: 'fluffy-wing',
    bonus: hp_bonus,
    pairs: [2],
    buff: {
      type: 75,
      values: [6000, 1],
      growth: 1500,
      text: '普通攻击有#{1}概率冻结目标1秒。',
      short: '普攻概率冻结',
    },
    look: { name: '霜语之翼', model: 'wing_3' },
  },
  {
    name: '炽炎',
    sign: 'spiky-wing',
    bonus: cri,
    pairs: [2, 4],
    buff: {
      type: 67,
      values: [12_000, 15_000, 4],
      growth: 3000,
      text: '普通攻击有#{1}概率灼伤目标，持续造成伤害。',
      short: '普攻概率灼伤',
    },
    look: { name: '炽炎之翼', model: 'wing_6' },
  },
  {
    name: '星穹',
    sign: 'angel-wings',
    bonus: all_inc,
    pairs: [2, 4],
    buff: {
      type: 111,
      attr: [all_avo],
      values: [1200],
      growth: 300,
      text: '受到的伤害降低#{1}。',
      short: '受到伤害降低',
    },
    look: { name: '星穹之翼', model: 'wing_4' },
  },
];

const signOf = ({ sign }: Suit) => `skill/${sign}#ffe9a8`;

/**
 * Has to stay ascending and without gaps, since `stepsTo` measures growth by the distance from the
 * first: quality 6 is 0 steps, quality 10 is 4.
 */
const qualities = [6, 7, 8, 9, 10];
const TOP = 10;
const stepsTo = (quality: number) => quality - qualities[0]!;

/**
 * Suit 2, position 3, quality 8 gives 192_308. The quality has two digits to itself and the
 * position one, so ids stay distinct while positions are below 10.
 */
const pieceId = (suit: number, position: number, quality: number) =>
  190_000 + suit * 1000 + position * 100 + quality;
/**
 * Quality 6 at position 1 gives 61, quality 10 at position 6 gives 106. Two positions with the
 * same main attribute still have a row each.
 */
const mainLibrary = (position: number, quality: number) => quality * 10 + position;
/**
 * The index counts from 0 and the id from 1, so the first sub-attribute of quality 7 is 701.
 */
const subLibrary = (index: number, quality: number) => quality * 100 + index + 1;

const LEVELS_A_QUALITY = 5;
/**
 * From 10 levels at quality 6 to 30 at quality 10. The experience list in `WingsUpgradeRef` has
 * the same length, because it uses this function too.
 */
const levelLimit = (quality: number) => 10 + LEVELS_A_QUALITY * stepsTo(quality);

/**
 * Indexed by position minus one, so positions 1 and 4 share attack, 2 and 5 health, 3 and 6
 * defence.
 */
const mains = [atk, hp, def, atk, hp, def];
/**
 * The index is part of the library id, so new entries belong at the end.
 */
const subs = [cri, crd, nomal_rat, counter_rat, doe, tha, skill_inc, skll_avo];

/** How many sub-attributes a new piece has. Room for four comes with the qualities that can be fused. */
const countsOf = (quality: number): [count: number, weight: number][] => {
  // The weights of each list add up to 100, so they can be read as percentages: a quality 6 piece
  // has one sub-attribute in 60 cases of 100 and two in 40.
  if (quality === 6) return [[1, 60], [2, 40]]; // biome-ignore format: a list to be read at a glance
  if (quality === 7) return [[1, 30], [2, 50], [3, 20]]; // biome-ignore format: as above
  return [[2, 50], [3, 35], [4, 15]]; // biome-ignore format: as above
};

/**
 * One row for each suit, position and quality. The sub-attributes of a quality are the same for
 * all suits and have equal weight. What a piece gives back doubles with each step, from 4 at
 * quality 6 to 64 at quality 10.
 */
const WingWatchRef = (): WingPieceRow[] =>
  suits.flatMap((suit, i) =>
    POSITIONS.flatMap(type =>
      qualities.map(quality => ({
        id: pieceId(i + 1, type, quality),
        name: suit.name + WingEquipPosName[type - 1],
        type,
        quality,
        suitId: i + 1,
        mainAttr: mainLibrary(type, quality),
        subAttri: subs.map((_, index): [number, number] => [subLibrary(index, quality), 10]),
        subAttriNumber: countsOf(quality),
        levelLimit: levelLimit(quality),
        DecomposeToObtain: 4 * 2 ** stepsTo(quality),
      })),
    ),
  );

const WingMasterAttributeRef = (): MainLibraryRow[] =>
  qualities.flatMap(quality =>
    POSITIONS.map(position => {
      const attr = mains[position - 1]!;
      // The budget is 5000 at quality 6 and half as much again with each step, so 11_250 at
      // quality 8. `lvValue` is a quarter of the value rounded up, which keeps it above zero for
      // small values.
      const value = tidy(points(attr, 5000 * 1.5 ** stepsTo(quality)));
      return { id: mainLibrary(position, quality), attr, value, lvValue: Math.ceil(value / 4) };
    }),
  );

const WingSubAttributeRef = (): SubLibraryRow[] =>
  qualities.flatMap(quality =>
    subs.map((attr, index) => {
      // The budget grows by 1.4 with each step. The lower end is 40% of the upper one: a maximum
      // of 1000 goes with a minimum of 400.
      const maxValue = points(attr, 900 * 1.4 ** stepsTo(quality));
      return { id: subLibrary(index, quality), attr, minValue: Math.round(0.4 * maxValue), maxValue };
    }),
  );

/** Experience of one piece of material. All levels need a whole number of them. */
const DUST_EXP = 10;

/**
 * The number of materials is rounded up before it is multiplied by `DUST_EXP`, which is what keeps
 * each level a whole number of them. Level 1 takes 2 pieces, or 20, at quality 6; at quality 7 it
 * is 2.6, so 3 pieces, or 30.
 */
const WingsUpgradeRef = () =>
  qualities.map(quality => ({
    quality,
    exp: levels(levelLimit(quality)).map(
      level => DUST_EXP * Math.ceil((2 + 1.5 * (level - 1) ** 2.1) * 1.3 ** stepsTo(quality)),
    ),
  }));

/**
 * Values count in thousandths of a percent: 1500 reads as 1.5%, and 100_000 is the whole.
 */
const percent = (value: number) => `${value / 1000}%`;
/**
 * Suit 3 at quality 10 gives 24_310. Set rows and buff rows both take their key from here, which
 * keeps them linked.
 */
const buffKey = (suit: number, quality: number) => 24_000 + suit * 100 + quality;
/**
 * The other values stay as they are for all qualities: 炽炎 at quality 8 has 12_000 + 2 * 3000 =
 * 18_000, followed by 15_000 and 4.
 */
const buffValues = ({ buff: { values, growth } }: Suit, quality: number) =>
  values.map((value, i) => (i === 0 ? value + growth * stepsTo(quality) : value));

/**
 * Attribute names come from the equipment tables, so descriptions use the same words. The map is
 * built anew on each call; callers fetch it once before their loops.
 */
const attrNames = () => new Map(equipmentTables.attrRef().map(({ id, name }) => [id, name]));

/**
 * Goes through qualities first, then suits, and within a suit from two pieces up to six. Ids can
 * be given only after flattening, because suits have different numbers of rows.
 */
function WingSetRef(): WingSetRow[] {
  const names = attrNames();
  const rows = qualities.flatMap(quality =>
    suits.flatMap((suit, i) => {
      const head = { suitId: i + 1, quality, name: suit.name, smicon: signOf(suit) };
      const pairs = suit.pairs.map((number): Omit<WingSetRow, 'id'> => {
        // The budget follows the number of pieces: at quality 6 it is 1800 for two and 3600 for
        // four.
        const value = tidy(points(suit.bonus, number * 900 * 1.4 ** stepsTo(quality)));
        const des = `${names.get(suit.bonus)}+${percent(value)}`;
        return { ...head, number, des, des2: des, attribute: [[suit.bonus, value]] };
      });
      const { text, short } = suit.buff;
      // The text shows the first value, the one that grows: 霜语 at quality 7 has 6000 + 1500 =
      // 7500, so 7.5%.
      const des = text.replace('#{1}', percent(buffValues(suit, quality)[0]!));
      // Six pieces bring a buff and no attribute, the other rows an attribute and no buff.
      // `highest` relies on this when it gathers the buffs.
      const last: Omit<WingSetRow, 'id'> = {
        ...head,
        number: 6,
        des,
        des2: short,
        buff: [buffKey(i + 1, quality)],
      };
      return [...pairs, last];
    }),
  );
  // Ids run from 1 without gaps. Another suit or another entry in `pairs` shifts the ids of the
  // rows after it, and the book follows because it reads them from this function.
  return rows.map((row, i) => ({ id: i + 1, ...row }));
}

/**
 * The text keeps its placeholder here, while the set rows have the number filled in. The values
 * are the same, as both come from `buffValues`.
 */
const buffs = (): SkillBuffRow[] =>
  suits.flatMap((suit, i) =>
    qualities.map(quality => ({
      key: buffKey(i + 1, quality),
      type: suit.buff.type,
      name: suit.name,
      text: suit.buff.text,
      numType: [1],
      icon: signOf(suit),
      attr: suit.buff.attr ?? [],
      addAttr: buffValues(suit, quality),
      sustainTime: -1,
      specialEffects: '',
      target: 0,
      superposition: 5,
    })),
  );

const WingSuitRef = (): WingSuitRow[] =>
  suits.map((suit, i) => ({
    suitId: i + 1,
    name: suit.name,
    jianyiDes: suit.buff.short,
    quality: TOP,
    icon: signOf(suit),
  }));

const FIRST_LOOK = 201;

/**
 * The four looks have ids 201 to 204 and qualities 6 to 9 in the order of the suits. `newUnlock`
 * names the suit's pieces of all positions in all qualities.
 */
const WingAppearanceRef = (): WingLookRow[] =>
  suits.map((suit, i) => ({
    id: FIRST_LOOK + i,
    type: LookType.normal,
    name: suit.look.name,
    icon: signOf(suit),
    modle: suit.look.model,
    quality: 6 + i,
    coordinate: [0, 100],
    unlock: [qualities[0]!, 4],
    newUnlock: POSITIONS.flatMap(position => qualities.map(quality => pieceId(i + 1, position, quality))),
  }));

/**
 * A page for each quality, with page 1 for quality 6, and an entry on it for each suit.
 */
const WingBookRef = (): WingBookRow[] => {
  // Built once for the whole book. Calling it again here is sound because the same lists give the
  // same rows in the same order, so the ids match the exported table.
  const sets = WingSetRef();
  return qualities.flatMap((quality, page) =>
    suits.map(({ name }, i) => ({
      page: page + 1,
      name,
      items: POSITIONS.map(position => pieceId(i + 1, position, quality)),
      desc: sets.filter(set => set.suitId === i + 1 && set.quality === quality).map(({ id }) => id),
    })),
  );
};

/**
 * Pieces that differ only in quality are gathered into one row, lowest quality first.
 */
const WingShowRef = (): WingShowRow[] =>
  suits.flatMap(({ name }, i) =>
    POSITIONS.map(position => ({
      suit: i + 1,
      name: name + WingEquipPosName[position - 1],
      inItem: qualities.map(quality => pieceId(i + 1, position, quality)),
    })),
  );

/** Fuses raise three attributes for good, all by the same. */
const masterOf = (value: number): AttrPair[] => [hp_bonus, atk_bonus, def_bonus].map(id => [id, value]);

/**
 * The experience of one material has to be the same `DUST_EXP` that `WingsUpgradeRef` rounds by,
 * or levels would no longer take a whole number of materials.
 */
const WingParameterRef = (): WingParameter => ({
  wingStrPop: WING_DUST,
  wingStrPopExp: DUST_EXP,
  decomposeReturn: 80_000,
  fuseMasterFen: masterOf(50),
  fuseMasterFenTimes: 50,
  fuseMasterCai: masterOf(100),
  fuseMasterCaiTimes: 50,
  fuseMasterEternal: masterOf(150),
  fuseMasterEternalTimes: 50,
  secondShow: 2,
  thirdShow: 5,
});

const MAIN_LINE = 1;
const WING_CHAPTERS = 35;
const NIGHT_COPY = 36;
const itemWay = [MAIN_LINE, NIGHT_COPY];

/**
 * The common part of the gifts that let the player pick. `effect` lists the piece ids on offer.
 */
const gift = (
  type: ItemType,
  [id, name, quality, way]: readonly [number, string, number, number],
  manual: string,
  effect: number[],
): ItemRow => ({
  id,
  name,
  type,
  show: 1,
  showlevel: 43,
  quality,
  icon: 'emoji/wrapped-gift',
  manual,
  itemWay: [way],
  effect,
});

/**
 * Pieces of one quality, of all suits unless `from` names some. `from` takes suit ids, which start
 * at 1, not places in the list.
 */
const piecesOf = (quality: number, from = suits.map((_, i) => i + 1)) =>
  from.flatMap(suit => POSITIONS.map(position => pieceId(suit, position, quality)));

/** The suit of custom gifts. */
const STARS = 4;

function items(): ItemRow[] {
  // Shares of 100_000, so three boxes in four give quality 6. Below, each share is split evenly
  // over the pieces of its quality and rounded: with 24 pieces, 75_000 gives 3125 each and 25_000
  // gives 1042.
  const chances = [
    [6, 75_000],
    [7, 25_000],
  ] as const;
  const names = attrNames();
  return [
    {
      id: WING_DUST,
      name: '翎羽',
      type: ItemType.ItemTypeNormal,
      show: 1,
      showlevel: 42,
      quality: 4,
      icon: 'emoji/feather',
      manual: '强化翼魄晶。',
      itemWay: [MAIN_LINE, WING_CHAPTERS],
    },
    {
      id: WING_BOX,
      name: '翼魄晶匣',
      type: ItemType.ItemTypeRandomGift,
      show: 1,
      showlevel: 43,
      quality: 6,
      icon: 'emoji/package',
      manual: '打开后随机获得一枚史诗或传说翼魄晶。',
      itemWay,
      effectExtra: chances.flatMap(([quality, chance]) =>
        piecesOf(quality).map((id, _, { length }) => [id, 1, Math.round(chance / length)]),
      ),
    },
    ...(
      [
        [WING_CHOICE, '史诗翼自选箱', 6, WING_CHAPTERS],
        [GREAT_WING_CHOICE, '神话翼自选箱', 8, WING_CHAPTERS],
        [ETERNAL_WING_CHOICE, '永恒翼自选箱', 9, MAIN_LINE],
        [SUPREME_WING_CHOICE, '至尊翼自选箱', 10, MAIN_LINE],
      ] as const
    ).map(row => gift(ItemType.ItemTypeWingGift1, row, '自选一枚翼魄晶，副属性随机。', piecesOf(row[2]))),
    ...(
      [
        [CUSTOM_WING, '神话翼定制箱', 8, MAIN_LINE],
        [GREAT_CUSTOM_WING, '永恒翼定制箱', 9, MAIN_LINE],
      ] as const
    ).map(row => gift(ItemType.ItemTypeWingGift2, row, '自选部位和四条副属性。', piecesOf(row[2], [STARS]))),
    {
      id: WING_FAVOUR,
      name: '翼魄臻选盒',
      type: ItemType.ItemTypeChoiceGift,
      show: 1,
      showlevel: 43,
      quality: 7,
      icon: 'emoji/wrapped-gift',
      manual: '从各套装的传说天晶和翎羽中任选一种。',
      itemWay: [WING_CHAPTERS],
      effectExtra: [...suits.map((_, i) => [pieceId(i + 1, 1, 7), 1]), [WING_DUST, 120]],
    },
    ...WingWatchRef().map(({ id, name, quality, suitId, type }): ItemRow => {
      // Undoes the shift by one that made the suit id; the same goes for the position in the next
      // line.
      const suit = suits[suitId - 1]!;
      // The piece's own main attribute and what two pieces of the suit add. The text can speak of
      // two pieces for each suit because all `pairs` include 2.
      const [own, ofTwo] = [mains[type - 1]!, suit.bonus].map(attr => names.get(attr));
      return {
        id,
        name,
        type: ItemType.ItemTypeWing,
        quality,
        icon: signOf(suit),
        itemWay,
        manual: `提升${own}。${suit.name}两件：${ofTwo}，六件：${suit.buff.short}。`,
      };
    }),
  ];
}

/**
 * `WingComatRef` has no builder here: it is the one of equipment, so changes there reach wings as
 * well.
 */
export const formulas = {
  WingWatchRef,
  WingParameterRef,
  WingsUpgradeRef,
  WingMasterAttributeRef,
  WingSubAttributeRef,
  WingSetRef,
  WingSuitRef,
  WingAppearanceRef,
  WingBookRef,
  WingShowRef,
  WingComatRef: equipmentTables.equipComatRef,
  'itemRef.wings': items,
  'skillbuffRef.wings': buffs,
} satisfies Formulas;

/**
 * Ids inside a list are named by their place, as in `subAttri.0`, the library id of each pair.
 */
export const references: References = [
  ['WingWatchRef.id', 'itemRef.id'],
  ['WingWatchRef.mainAttr', 'WingMasterAttributeRef.id'],
  ['WingWatchRef.subAttri.0', 'WingSubAttributeRef.id'],
  ['WingWatchRef.suitId', 'WingSuitRef.suitId'],
  ['WingMasterAttributeRef.attr', 'attrRef.id'],
  ['WingSubAttributeRef.attr', 'attrRef.id'],
  ['WingSetRef.attribute.0', 'attrRef.id'],
  ['WingSetRef.buff', 'skillbuffRef.key'],
  ['WingAppearanceRef.newUnlock', 'WingWatchRef.id'],
  ['WingBookRef.items', 'WingWatchRef.id'],
  ['WingBookRef.desc', 'WingSetRef.id'],
  ['WingShowRef.inItem', 'WingWatchRef.id'],
];

/** By the best entry on each piece of all schemes, and a set of another buff in each scheme. */
export const highest: Highest = ({ by, byBuff }, { WingSetRef, WingSubAttributeRef }) => {
  // The distinct buff keys of the six-piece rows, each rated on its own. Rows without a buff add
  // nothing.
  const buffs = [...new Set(WingSetRef.flatMap(({ buff = [] }) => buff))].map(key => byBuff([key]));
  const entry = most(WingSubAttributeRef.map(({ attr, maxValue }) => by([attr, maxValue])));
  // The best ones, one for each scheme. The same suit can count twice in different qualities,
  // since these have different keys.
  const best = buffs.sort((a, b) => b - a).slice(0, SCHEMES.length);
  return SCHEMES.length * POSITIONS.length * entry + sum(best);
};
