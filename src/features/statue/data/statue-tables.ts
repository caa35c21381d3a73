/*
 * Computes the tables of the statue: what each level costs and gives, what a prayer costs in each
 * library, how good its lines can turn out, and the items involved. Values follow from a power
 * budget, which points turns into amounts of an attribute and worthOf turns back into worth. The
 * exported formulas build the rows, references name the columns that must point to existing rows,
 * and highest gives the most that the lines can reach.
 */
import { points, worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import { STATUE_STONE } from '#features/statue/items';
import type { PrayerParameter, PrayerPriceRow, PrayerRarityRow, StatueLevelRow } from '#features/statue/rows';
import { LIBRARIES } from '#features/statue/sys-statue';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, most } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

const { atk, hp, def, atk_bonus, hp_bonus, def_bonus, all_inc, all_avo } = AttrNames;
const { cri, crd, tha, doe, nomal_rat, counter_rat, skill_inc, skll_avo, rec, stun, stun_avo } = AttrNames;
const { ItemIdGongpin: OFFERING, ItemIdHomePrayAdvance: SUPERIOR_OFFERING } = ItemIdStatic;

/**
 * The order is shared: place 0 to 2 also picks the entry of LIBRARIES and of unlocks, and the
 * field libOneMax to libThreeMax. Moving a library means moving all of these.
 */
const libraries = [
  { attributes: [atk_bonus, hp_bonus, def_bonus, cri, tha], power: 4000, price: 10 },
  { attributes: [crd, doe, nomal_rat, counter_rat, rec], power: 8000, price: 20 },
  { attributes: [all_inc, all_avo, skill_inc, skll_avo, stun, stun_avo], power: 15_000, price: 30 },
];

const fullLines = ({ attributes, power }: (typeof libraries)[number]) =>
  attributes.map((id): AttrPair => [id, tidy(points(id, power))]);

function PrayerParameterRef(): PrayerParameter {
  const [libOneMax, libTwoMax, libThreeMax] = libraries.map(fullLines);
  const attributes = libraries.flatMap(({ attributes }) => attributes);
  return {
    libOpenDay: [4, 5, 7],
    libOneMax: libOneMax!,
    libTwoMax: libTwoMax!,
    libThreeMax: libThreeMax!,
    attrPower: attributes.map(id => [id, worthOf([[id, 1]])]),
    refineCost: [OFFERING, 5],
    refineShare: 1000,
  };
}

/** Levels at which the libraries get one line more. */
const unlocks = [
  [1, 2, 4, 7, 10],
  [13, 16, 20, 24, 28],
  [32, 36, 40, 45, 50],
];
const LEVELS = 80;
/** Here lines can have their highest values; later levels raise the attributes of the statue alone. */
const FULL = 60;

/** What a level has unlocked, or the last one before it. */
function unlockedAt(level: number): Pick<StatueLevelRow, 'libId' | 'unlockEntries'> {
  const library = unlocks.findLastIndex(([first]) => first! <= level);
  return {
    libId: LIBRARIES[library]!,
    unlockEntries: unlocks[library]!.filter(unlock => unlock <= level).length,
  };
}

/**
 * Splits the power of a level, 90 at the first, into 40 % attack, 40 % health and 20 % defence.
 */
const magicAt = (level: number): AttrPair[] => {
  const power = 90 * level ** 2.1;
  return [
    [atk, points(atk, 0.4 * power)],
    [hp, points(hp, 0.4 * power)],
    // Rounded, the first levels would raise it by nothing.
    [def, Math.max(level, points(def, 0.2 * power))],
  ];
};

const OFFER_EXP = 10;

/**
 * ComatRef is the worth gained over the level before, not the total. The limit rises from 41 % of
 * WHOLE at level 1 to 70 % at level 30 and stays whole from 60 on. Level 10 asks for 10 × 40 = 400
 * exp, or 40 offerings.
 */
const PrayerUpgradeRef = (): StatueLevelRow[] =>
  levels(LEVELS).map(id => ({
    id,
    ...unlockedAt(id),
    magicList: magicAt(id),
    ComatRef: Math.round(worthOf(magicAt(id)) - (id > 1 ? worthOf(magicAt(id - 1)) : 0)),
    limit: Math.round(WHOLE * (0.4 + 0.6 * Math.min(1, id / FULL))),
    // The first offering is enough for the first level.
    exp: OFFER_EXP * Math.round(id ** 1.6),
    consume: [STATUE_STONE, 5],
    offerExp: OFFER_EXP,
  }));

/**
 * Each locked line adds the base price once more. In the second library with 3 locked, a prayer
 * costs 20 × 4 = 80 offerings or 2 × 4 = 8 superior ones.
 */
const PrayerConsumptionRef = (): PrayerPriceRow[] =>
  libraries.flatMap(({ price }, i) =>
    [0, 1, 2, 3, 4].map(lockedNumber => ({
      libId: LIBRARIES[i]!,
      lockedNumber,
      consume: [OFFERING, price * (1 + lockedNumber)] as const,
      superior: [SUPERIOR_OFFERING, (i + 1) * (1 + lockedNumber)] as const,
    })),
  );

/**
 * The shares join without a gap, from 10_000 up to WHOLE. Each column of weights adds up to 100,
 * and the 0 in the second rules out B there.
 */
const rarities: Omit<PrayerRarityRow, 'libId'>[] = [
  { index: 2, name: 'B', share: [10_000, 30_000], weight: [45, 0] },
  { index: 3, name: 'A', share: [30_000, 50_000], weight: [30, 30] },
  { index: 4, name: 'S', share: [50_000, 70_000], weight: [17, 38] },
  { index: 5, name: 'SS', share: [70_000, 90_000], weight: [7, 24] },
  { index: 6, name: 'SSS', share: [90_000, WHOLE], weight: [1, 8] },
];

const PrayersForRarityRef = (): PrayerRarityRow[] =>
  LIBRARIES.flatMap(libId => rarities.map(row => ({ libId, ...row })));

/** Ways to the pages of the statue. */
const RAISE = 70;
const PRAY = 79;

const item = (
  id: number,
  name: string,
  quality: number,
  icon: string,
  manual: string,
  jump: number,
): ItemRow => ({
  id,
  name,
  type: ItemType.ItemTypeNormal,
  show: 1,
  showlevel: 46,
  quality,
  icon,
  manual,
  itemWay: [1],
  jump: [jump],
});

const items = (): ItemRow[] => [
  item(OFFERING, '供品', 3, 'emoji/grapes', '在圣像前祈愿，或提升祈愿词条。', PRAY),
  item(SUPERIOR_OFFERING, '圣洁供品', 5, 'emoji/lotus', '在圣像前进行高级祈愿。', PRAY),
  item(STATUE_STONE, '圣辉石', 4, 'emoji/candle', '提升圣像的等级。', RAISE),
];

export const formulas = {
  PrayerParameterRef,
  PrayerUpgradeRef,
  PrayerConsumptionRef,
  PrayersForRarityRef,
  'itemRef.statue': items,
} satisfies Formulas;

export const references: References = [
  ['PrayerUpgradeRef.magicList.0', 'attrRef.id'],
  ['PrayerUpgradeRef.consume.0', 'itemRef.id'],
  ['PrayerConsumptionRef.consume.0', 'itemRef.id'],
  ['PrayerConsumptionRef.superior.0', 'itemRef.id'],
];

/**
 * The most lines that a level unlocks in one library, 5, times the best full line of the third
 * library as by measures it.
 */
export const highest: Highest = ({ by }, { PrayerUpgradeRef, PrayerParameterRef }) =>
  most(PrayerUpgradeRef.map(({ unlockEntries }) => unlockEntries)) *
  most(PrayerParameterRef.libThreeMax.map(by));
