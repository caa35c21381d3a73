/*
 * Computes the tables for holy equipment from a few growth formulas and lists them by name in
 * formulas. Position, quality and rarity of a piece are the root: they give its id, power, rare
 * library and icon, and the chests and stage rewards reach pieces through the same numbers.
 * Strengthening, refining and the two master tables grow by level instead. references names the
 * columns that point into other tables, and highest works out the best attribute from the finished
 * rows.
 */
import { points, worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import {
  GREAT_HOLY_CHEST,
  GREAT_HOLY_CHOICE,
  GREAT_HOLY_STONE,
  HOLY_CHOICE,
  REFINING_STONE,
} from '#features/holy-equipment/items';
import type {
  ByPosition,
  HolyParameter,
  HolyPieceRow,
  MasterRow,
  RareLibraryRow,
  RefineRow,
  StrengthenRow,
} from '#features/holy-equipment/rows';
import { HolyEquipPosName, POSITIONS, TOP_QUALITY } from '#features/holy-equipment/sys-holy-equip';
import { AttrNames } from '#state/public-def/attributes';
import { ItemType } from '#state/public-def/items';
import { BRIGHT_HOLY_CHEST, HOLY_CHEST, HOLY_STONE } from '#state/public-def/materials';
import type { ItemRow } from '#state/tables/sys-item';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, most } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

const { atk, hp, def, hp_bonus, atk_bonus, all_inc } = AttrNames;
const { cri, crd, nomal_rat, counter_rat, doe, tha, skill_inc, skll_avo, rec, stun, stun_avo } = AttrNames;

/** What a piece gives by its position, as shares of its power, and its signs: plain, fine and precious. */
const positions: { shares: [attribute: number, share: number][]; icons: [string, string, string] }[] = [
  {
    shares: [
      [def, 0.5],
      [hp, 0.5],
    ],
    icons: ['round-shield', 'templar-shield', 'winged-shield'],
  },
  {
    shares: [
      [hp, 0.7],
      [def, 0.3],
    ],
    icons: ['leather-armor', 'breastplate', 'spiked-armor'],
  },
  {
    shares: [
      [atk, 0.9],
      [hp, 0.1],
    ],
    icons: ['ancient-sword', 'rune-sword', 'winged-sword'],
  },
  {
    shares: [
      [atk, 0.5],
      [hp, 0.5],
    ],
    icons: ['laurel-crown', 'crown', 'queen-crown'],
  },
  {
    shares: [
      [atk, 0.7],
      [def, 0.3],
    ],
    icons: ['gloves', 'gauntlet', 'metal-hand'],
  },
  {
    shares: [
      [hp, 0.6],
      [def, 0.4],
    ],
    icons: ['leather-boot', 'boots', 'metal-boot'],
  },
];

/** The series of each quality, and the rarities in which its pieces come. */
const series: { quality: number; name: string; rarities: number[] }[] = [
  { quality: 3, name: '先祖', rarities: [0] },
  { quality: 4, name: '星辉', rarities: [0] },
  { quality: 5, name: '誓约', rarities: [0, 1] },
  { quality: 6, name: '黎明', rarities: [0, 1] },
  { quality: 7, name: '苍穹', rarities: [1, 2] },
  { quality: 8, name: '圣域', rarities: [1, 2] },
  { quality: TOP_QUALITY, name: '永恒', rarities: [1, 2, 3] },
];

/**
 * Position 3, quality 7 and rarity 2 give 180372. Ids stay unique as long as quality and rarity
 * are single digits. Chests name pieces by this number, so their quality and rarity must also
 * stand together in series.
 */
const pieceId = (position: number, quality: number, rarity: number) =>
  180_000 + position * 100 + quality * 10 + rarity;
/**
 * Rarities are listed in rising order, so the first belongs to the plain piece and the last to the
 * finest. A quality without a series throws.
 */
const raritiesOf = (quality: number) => series.find(each => each.quality === quality)!.rarities;
/** The least precious piece of the quality, and the most precious one. */
export const plainPiece = (position: number, quality: number): number =>
  pieceId(position, quality, raritiesOf(quality)[0]!);
export const finestPiece = (position: number, quality: number): number =>
  pieceId(position, quality, raritiesOf(quality).at(-1)!);
/**
 * Quality 7 and rarity 2 give 72, both as attrLibrary of the piece and as id of the library, so
 * the two tables meet.
 */
const libraryOf = (quality: number, rarity: number) => quality * 10 + rarity;

/** Steps from the lowest quality of pieces. */
const stepsTo = (quality: number) => quality - series[0]!.quality;
/**
 * Each quality multiplies by 1.6 and each rarity adds 12 percent of that: quality 5 with rarity 1
 * gives 900 * 2.56 * 1.12, about 2580.
 */
const powerOf = (quality: number, rarity: number) => 900 * 1.6 ** stepsTo(quality) * (1 + 0.12 * rarity);
/** Of a rare attribute with the highest value. */
const rarePowerOf = (quality: number, rarity: number) => 700 * 1.45 ** stepsTo(quality) * (1 + 0.15 * rarity);

/**
 * For position 1 a power of 1000 is split into 500 for defence and 500 for health; points then
 * turns each share into an amount of that attribute.
 */
const baseOf = (position: number, power: number): AttrPair[] =>
  positions[position - 1]!.shares.map(([id, share]) => [id, points(id, power * share)]);

/**
 * Keys are attr1, attr2 and so on, after the numbers in POSITIONS.
 */
const byPosition = (attrOf: (position: number) => AttrPair[]): ByPosition =>
  Object.fromEntries(POSITIONS.map(position => [`attr${position}`, attrOf(position)])) as ByPosition;

/**
 * Starts at 20 for the lowest quality and doubles with each step: 80 at quality 5. Pieces give it
 * back in stones, here 80 / 10 = 8.
 */
const expOf = (quality: number) => 20 * 2 ** stepsTo(quality);

/** Experience of the two stones. */
const STONE_EXP = 10;
/**
 * Both amounts also go into the item texts and the config, so a change here reaches them together.
 */
const GREAT_STONE_EXP = 100;

const GOLD = '#ffe9a8';
/**
 * Qualities below 5 take the plain sign, 5 and 6 the fine one, and from 7 on the precious one.
 */
const iconOf = (position: number, quality: number) =>
  `skill/${positions[position - 1]!.icons[quality < 5 ? 0 : quality < 7 ? 1 : 2]}${GOLD}`;

function holyEquipRef(): HolyPieceRow[] {
  return POSITIONS.flatMap(position =>
    series.flatMap(({ quality, name, rarities }) =>
      rarities.map((rarity): HolyPieceRow => {
        const attrNumber = quality < 6 ? 1 : 2;
        const power = powerOf(quality, rarity);
        // The score is twice the sum of the power and seven tenths of the highest power of each
        // rare attribute: at quality 3 and rarity 0, with one such attribute, 2 * (900 + 0.7 *
        // 700) = 2780 before tidy.
        return {
          id: pieceId(position, quality, rarity),
          type: position,
          name: name + HolyEquipPosName[position - 1],
          icon: iconOf(position, quality),
          quality,
          rarity,
          score: tidy(2 * (power + 0.7 * attrNumber * rarePowerOf(quality, rarity))),
          strLevelCap: 10 * quality,
          attr: baseOf(position, power),
          attrNumber,
          attrLibrary: libraryOf(quality, rarity),
          strExp: expOf(quality),
          recover: [[HOLY_STONE, expOf(quality) / STONE_EXP]],
        };
      }),
    ),
  );
}

/**
 * Shared by the rare libraries and the config, so holyEquipAttributeType names just what the
 * libraries hold.
 */
const rareAttributes = [
  ...[cri, crd, nomal_rat, counter_rat, doe, tha],
  ...[skill_inc, skll_avo, rec, stun, stun_avo],
];

function holyEquipRareRef(): RareLibraryRow[] {
  return series.flatMap(({ quality, rarities }) =>
    rarities.map(rarity => ({
      id: libraryOf(quality, rarity),
      attributes: rareAttributes.map((id): [number, number, number] => {
        // A highest value of 250 gives the entry [id, 100, 250]: the lower bound is two fifths of
        // it, rounded.
        const most = points(id, rarePowerOf(quality, rarity));
        return [id, Math.round(0.4 * most), most];
      }),
    })),
  );
}

/** The light around pieces changes with every third level, and ends with this one. */
const REFINE_LEVELS = 11;

function holyEquipRefineRef(): RefineRow[] {
  // All attribute and score additions are shares of the power of a top piece with rarity 1, so
  // they follow any change to powerOf.
  const power = powerOf(TOP_QUALITY, 1);
  return levels(REFINE_LEVELS).map(reached => {
    const level = reached - 1;
    // level is one less than reached, so the row of level 0 already adds 5 to the cap and 5000 to
    // the percentage. Chances fall as the level rises: propProbability goes from 5000 at level 0
    // to 3000 at level 10, and the first entry of Probability from 60000 to 15000.
    return {
      level,
      addScore: tidy(0.3 * power * reached),
      addStrLevelCap: 5 * reached,
      addRareAttrPercentage: 100_000 + 5000 * reached,
      ...byPosition(position => baseOf(position, 0.12 * power * reached)),
      propsNumber: 5,
      holyEquipNumer: 5,
      propProbability: 5000 - 200 * level,
      // Those that were refined themselves do more.
      Probability: levels(REFINE_LEVELS + 1).map(own =>
        Math.round((60_000 / (1 + 0.3 * level)) * (1 + 0.5 * (own - 1))),
      ),
    };
  });
}

/**
 * The base cap of a top piece plus what the last refine row adds, 5 * 11 = 55. A change to
 * strLevelCap or addStrLevelCap has to be made here too, or the table would no longer end where
 * the caps do.
 */
const STRENGTH_LEVELS = 10 * TOP_QUALITY + 5 * REFINE_LEVELS;

/** All positions gain the same: health, attack and defence. */
function holyEquipStrengthRef(): StrengthenRow[] {
  return levels(STRENGTH_LEVELS).map(level => {
    // Even the first levels add to every attribute.
    const power = 150 * level + 14 * level ** 1.5;
    // The order matters, because the row below reads health, attack and defence by index. At level
    // 4 the power is 150 * 4 + 14 * 8 = 712, shared out as 0.4, 0.4 and 0.2.
    const gains: AttrPair[] = [
      [hp, points(hp, power * 0.4)],
      [atk, points(atk, power * 0.4)],
      [def, points(def, power * 0.2)],
    ];
    // ComatRef is reckoned from the gains as they stand in the row, not from the power before
    // conversion.
    return {
      level,
      exp: tidy(20 + 6 * level ** 1.57),
      ComatRef: Math.round(worthOf(gains)),
      hp: gains[0]![1],
      atk: gains[1]![1],
      def: gains[2]![1],
      ...byPosition(() => gains),
    };
  });
}

/** As far as a set reaches of which everything is at its highest. The list shows one value for both gains of a level. */
const MASTERS = { strength: 21, score: 22 };

/**
 * Level 1 asks for 40 and gives 500 of each bonus; level 21 asks for 840 and gives 10500.
 */
const holyStrengthMasterRef = (): MasterRow[] =>
  levels(MASTERS.strength).map(level => ({
    level,
    requirement: 40 * level,
    characteristic: [
      [atk_bonus, 500 * level],
      [hp_bonus, 500 * level],
    ],
  }));

/**
 * Requirements grow by a quarter with each level, 6000, 7500, 9375 before tidy, while the gains
 * grow evenly by 180.
 */
const holyScoreMasterRef = (): MasterRow[] =>
  levels(MASTERS.score).map(level => ({
    level,
    requirement: tidy(6000 * 1.25 ** (level - 1)),
    characteristic: [
      [all_inc, 180 * level],
      [skill_inc, 180 * level],
    ],
  }));

const holyEquipConfigRef = (): HolyParameter => ({
  holyEquipStrPop1: HOLY_STONE,
  holyEquipStrPop2: GREAT_HOLY_STONE,
  holyEquipStrPopEXP1: STONE_EXP,
  holyEquipStrPopEXP2: GREAT_STONE_EXP,
  holyEquipRefinePop: REFINING_STONE,
  holyEquipAttributeType: rareAttributes,
});

/** The main line brings all of it, wild bosses what is worn and what raises it. */
const MAIN_LINE = 1;
const WILD_BOSSES = 1_100_001;
const itemWay = [MAIN_LINE, WILD_BOSSES];

const tool = (id: number, name: string, quality: number, icon: string, manual: string): ItemRow => ({
  id,
  name,
  type: ItemType.ItemTypeNormal,
  show: 1,
  showlevel: 40,
  quality,
  icon,
  manual,
  itemWay,
});

/**
 * effect holds one piece for each position, all of the same quality and rarity: a chest of quality
 * 3 and rarity 0 has 180230 for position 2. The choosing view shows these as what the chest can
 * become.
 */
const chest = (
  type: ItemType,
  [id, name, quality, rarity]: readonly [number, string, number, number],
  manual: string,
): ItemRow => ({
  id,
  name,
  type,
  show: 1,
  showlevel: 41,
  quality,
  manual,
  itemWay: [MAIN_LINE],
  icon: type === ItemType.ItemTypeHolyEquipGift1 ? 'emoji/package' : 'emoji/wrapped-gift',
  effect: POSITIONS.map(position => pieceId(position, quality, rarity)),
});

/**
 * Builds the pieces again through holyEquipRef, so that each has an item row under its own id, as
 * the first entry of references demands.
 */
function items(): ItemRow[] {
  return [
    tool(HOLY_STONE, '神石', 3, 'emoji/large-blue-diamond', `强化神装，提供${STONE_EXP}点经验。`),
    tool(
      GREAT_HOLY_STONE,
      '辉光神石',
      5,
      'emoji/large-orange-diamond',
      `强化神装，提供${GREAT_STONE_EXP}点经验。`,
    ),
    tool(REFINING_STONE, '精炼石', 7, 'emoji/diamond-with-a-dot', '精炼绝品神装，提高成功率。'),
    ...(
      [
        [HOLY_CHEST, '先祖神装箱', 3, 0],
        [BRIGHT_HOLY_CHEST, '誓约神装箱', 5, 1],
        [GREAT_HOLY_CHEST, '苍穹神装箱', 7, 1],
      ] as const
    ).map(row => chest(ItemType.ItemTypeHolyEquipGift1, row, '选择部位打开，稀有属性随机。')),
    ...(
      [
        [HOLY_CHOICE, '黎明自选箱', 6, 1],
        [GREAT_HOLY_CHOICE, '永恒自选箱', TOP_QUALITY, 2],
      ] as const
    ).map(row => chest(ItemType.ItemTypeHolyEquipGift2, row, '选择部位和两条稀有属性。')),
    ...holyEquipRef().map(
      ({ id, name, quality, icon }): ItemRow => ({
        id,
        name,
        type: ItemType.ItemTypeHolyEquip,
        quality,
        icon,
        itemWay,
        manual: '神装，穿戴后提升属性。',
      }),
    ),
  ];
}

export const formulas = {
  holyEquipRef,
  holyEquipRareRef,
  holyEquipRefineRef,
  holyEquipStrengthRef,
  holyStrengthMasterRef,
  holyScoreMasterRef,
  holyEquipConfigRef,
  'itemRef.holy-equipment': items,
} satisfies Formulas;

/**
 * Each pair names a column and the id column that it points into; a final .0 means the first
 * number of an entry, such as the attribute id in [id, value].
 */
export const references: References = [
  ['holyEquipRef.id', 'itemRef.id'],
  ['holyEquipRef.attr.0', 'attrRef.id'],
  ['holyEquipRef.attrLibrary', 'holyEquipRareRef.id'],
  ['holyEquipRef.recover.0', 'itemRef.id'],
  ['holyEquipRareRef.attributes.0', 'attrRef.id'],
  ['holyStrengthMasterRef.characteristic.0', 'attrRef.id'],
  ['holyScoreMasterRef.characteristic.0', 'attrRef.id'],
];

/** By the best entry, refined to the end, on each piece. */
export const highest: Highest = ({ by }, { holyEquipRareRef, holyEquipRefineRef, holyScoreMasterRef }) => {
  // Pools the entries of all libraries; below, only the id and the third number, the highest
  // value, are used.
  const entries = holyEquipRareRef.flatMap(({ attributes }) => attributes);
  // The last refine row holds 100000 + 5000 * 11 = 155000, which is divided by WHOLE to get a
  // factor.
  const refined = holyEquipRefineRef.at(-1)!.addRareAttrPercentage / WHOLE;
  // Adds the best single gain of the score masters to one best refined entry for each position.
  return (
    most(holyScoreMasterRef.flatMap(({ characteristic }) => characteristic.map(by))) +
    POSITIONS.length * refined * most(entries.map(([id, , value]) => by([id, value])))
  );
};
