import { formulas as petTables } from '#features/pets/data/pet-tables';
import { formulas as skillTables } from '#features/skills/data/skill-tables';
import type { GuaranteeRow, MilestoneRow, OddsRow, PoolRow, PrizeRow, Tier } from '#features/summon/rows';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import type { ItemRow } from '#state/tables/sys-item';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

/** Pools. */
const SKILLS = 1001;
const PETS = 2001;
const LIMITED = 3001;

/**
 * Pieces of a skill that come at once, by its quality. Everybody knows the lowest skills and draws them most, so more of
 * their pieces would only pile up in the bag; `heaps` of the skill tables goes by these numbers.
 */
const PIECES = [5, 12, 10, 8, 6, 5, 10];
/** Of the best skills each branch of careers has its own. Before a player has chosen one, this is what he can win there. */
const FOR_ANY_SKILL = ItemIdStatic.ItemIdSkillPiece_7;
/** From this quality on whole skills can be drawn, too. */
const WHOLE_SKILLS = 4;
/** Better pets are grown. */
const BEST_PET = 6;

/** After so many draws a pool gets better. */
const FAMILIAR = 200;

/** Skills of these qualities can be wished for. */
const WISHES = 5;
/** The best of them come from this stage on. */
const LATE = { quality: 6, stage: 10_010 };

const skillItems = skillTables['itemRef.skills'];
const petItems = petTables['itemRef.pets'];
const ofType = (items: readonly ItemRow[], type: ItemType) => items.filter(item => item.type === type);
const skills = () => ofType(skillItems(), ItemType.ItemTypeSkill);
/** Pieces that belong to one skill. */
const pieces = () => ofType(skillItems(), ItemType.ItemTypeSkillPiece).filter(({ effect }) => effect);
const pets = () => petItems().filter(({ quality }) => quality <= BEST_PET);
const wishes = () => skills().filter(({ quality }) => quality >= WISHES);
const bestSkill = () => Math.max(...skills().map(({ quality }) => quality));

function callpropReward(): PrizeRow[] {
  const condition = [[TaskConditionType.value_stagePass, LATE.stage]];
  return [
    ...pieces().map(({ id, quality }): PrizeRow => ({ id, reward: [[id, PIECES[quality - 1]!]] })),
    { id: FOR_ANY_SKILL, reward: [[FOR_ANY_SKILL, PIECES.at(-1)!]] },
    ...skills().map(
      (skill): PrizeRow => ({
        id: skill.id,
        reward: [[skill.id, 1]],
        ...(skill.quality >= LATE.quality && { condition }),
      }),
    ),
    ...pets().map(({ id }): PrizeRow => ({ id, reward: [[id, 1]] })),
  ];
}

/** Each quality is so much rarer than the one before. What rounding leaves goes to the first. */
function tiers(best: number, rarity: number): Tier[] {
  const weights = levels(best).map(quality => rarity ** -quality);
  const sum = weights.reduce((a, b) => a + b, 0);
  const chances = weights.map(weight => Math.round((weight / sum) * WHOLE));
  chances[0]! += WHOLE - chances.reduce((a, b) => a + b, 0);
  return chances.map((chance, i): Tier => [i + 1, chance]);
}

function callpropBase(): OddsRow[] {
  const idsOf = (items: readonly ItemRow[], quality: number) =>
    items.filter(item => item.quality === quality).map(({ id }) => id);
  const skillPrizes = levels(bestSkill()).map(quality => [
    ...idsOf(pieces(), quality),
    ...(quality >= WHOLE_SKILLS ? idsOf(skills(), quality) : []),
    ...(quality === bestSkill() ? [FOR_ANY_SKILL] : []),
  ]);
  const petPrizes = levels(BEST_PET).map(quality => idsOf(pets(), quality));
  const row = (type: number, area: number, best: number, rarity: number, show2: number[][]) => ({
    type,
    area,
    show1: tiers(best, rarity),
    show2,
  });
  return [
    row(SKILLS, 0, bestSkill(), 2.1, skillPrizes),
    row(SKILLS, FAMILIAR, bestSkill(), 1.9, skillPrizes),
    row(PETS, 0, BEST_PET, 2.6, petPrizes),
    row(PETS, FAMILIAR, BEST_PET, 2.4, petPrizes),
    row(LIMITED, 0, bestSkill(), 1.8, skillPrizes),
  ];
}

function callpropPool(): GuaranteeRow[] {
  return [
    { id: SKILLS, draws: 50 },
    { id: PETS, draws: 50 },
    { id: LIMITED, draws: 40 },
  ];
}

/** What a wish does, for the family of careers that knows the skill. */
function callpropWishDesc(): { id: number; desc: string[] }[] {
  const { skillRef = [], roleRef } = readTables();
  const familyOf = (itemId: number) => {
    const career = skillRef.find(({ item }) => item === itemId)?.roleId;
    return roleRef.find(({ id }) => id === career)?.roleCareerRfid ?? 1;
  };
  return wishes().map(({ id, manual = '' }) => ({
    id,
    desc: [1, 2, 3].map(family => (family === familyOf(id) ? manual : '')),
  }));
}

/** The points that come with each draw, and can be spent in the shop of the pool or for more draws. */
const POINTS = 1010;
const POINTS_A_DRAW = 10;
/** Goods for points. */
const SHOP = [131, 132, 133, 134];

/** In gold, as much as the tickets cost elsewhere. */
const TICKET = 20;

/** Opens with an activity. */
const LIMITED_SUMMON = 169_004;

function callpropType(): PoolRow[] {
  const pool = (type: number, gamePlayType: number, ticket: number, showName: string) => ({
    type,
    openType: 1,
    gamePlayType,
    itemCost: [
      [ticket, 1],
      [ticket, 10],
    ] as PoolRow['itemCost'],
    moneyCost: [
      [ItemIdStatic.ItemIdGold, TICKET],
      [ItemIdStatic.ItemIdGold, TICKET * 10],
    ] as PoolRow['moneyCost'],
    itemMax: 1000,
    moneyMax: 200,
    free: [1, 0] as PoolRow['free'],
    ad: 2,
    showName,
    baseReward: [[POINTS, POINTS_A_DRAW]] as PoolRow['baseReward'],
    shopItem: SHOP,
  });
  const wishArea = wishes().map(({ id }) => id);
  const skill = {
    qualityType: 1,
    wishArea,
    wishPer: 50_000,
    jump: Functions.RECOMMENDED_SKILLS,
    wishTip: 32,
  };
  const { ItemIdExtractSkill, ItemIdExtractPet } = ItemIdStatic;
  return [
    {
      ...pool(SKILLS, Functions.SKILL_SUMMON, ItemIdExtractSkill, '技能'),
      ...skill,
      isSpecial: 1,
      wish: [1],
      wishNum: 3,
      helpTip: 31,
      scoreCost: [POINTS, 100],
      scoreType: Functions.SKILL_SUMMON,
    },
    { ...pool(PETS, Functions.PET_SUMMON, ItemIdExtractPet, '宠物'), isSpecial: 1, helpTip: 33 },
    {
      ...pool(LIMITED, LIMITED_SUMMON, ItemIdExtractSkill, '技能'),
      ...skill,
      wish: [2, 3],
      wishNum: 99_999,
      helpTip: 31,
      free: [0, 0],
    },
  ];
}

const MILESTONES = [10, 30, 50, 100, 200, 300, 500, 800, 1200];

function callpropGreatReward(): MilestoneRow[] {
  const rows = (type: number, ticket: number) =>
    MILESTONES.map((num): MilestoneRow => {
      const reward: [number, number][] = [[ticket, Math.max(2, Math.round(num / 20))]];
      return { type, num, reward, desc: `累计召唤${num}次` };
    });
  return [...rows(SKILLS, 1008), ...rows(PETS, 1009)];
}

export const formulas = {
  callpropType,
  callpropReward,
  callpropBase,
  callpropPool,
  callpropWishDesc,
  callpropGreatReward,
} satisfies Formulas;

export const references: References = [
  ['callpropType.gamePlayType', 'FunctionOpenRef.refId'],
  ['callpropType.itemCost.0', 'itemRef.id'],
  ['callpropType.baseReward.0', 'itemRef.id'],
  ['callpropType.wish', 'callpropWish.id'],
  ['callpropType.wishArea', 'callpropReward.id'],
  ['callpropType.shopItem', 'shopRef.id'],
  ['callpropType.helpTip', 'HelpTipsRef.refId'],
  ['callpropType.wishTip', 'HelpTipsRef.refId'],
  ['callpropReward.reward.0', 'itemRef.id'],
  ['callpropGreatReward.reward.0', 'itemRef.id'],
];
