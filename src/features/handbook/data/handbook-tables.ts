/*
 * Builds the handbook tables from short lists of series, pets and skills. Each entry becomes a row
 * for every level, which holds both the reward of that level and what the next one asks for. Ids
 * are computed from positions in the lists, so moving or inserting an entry changes the ids after
 * it, and the tables stay joined only because they all use the same sums.
 */
import type { AttrPair } from '#features/equipment/rows';
import {
  Handbook,
  type HandbookEntryRow,
  type HandbookRewardRow,
  type HandbookRow,
  type HandbookSeriesRow,
} from '#features/tasks/handbook-rows';
import { AttrNames } from '#state/public-def/attributes';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { atk_bonus, hp_bonus, def_bonus } = AttrNames;

/** Pets by their kinds; the id of a pet says its kind and how far it has been joined. */
const FOX = 1;
const OWL = 2;
const TURTLE = 3;
const UNICORN = 4;
const WOLF = 5;
const DRAGON = 6;
const PANDA = 7;
const PHOENIX = 8;
const TIGER = 9;
const DEER = 10;

const series: { name: string; icon: string; entries: [name: string, kinds: number[]][] }[] = [
  {
    name: '林间伙伴',
    icon: 'big/evergreen-tree',
    entries: [
      ['初识', [FOX, OWL]],
      ['晨与夜', [DEER, OWL]],
      ['竹林漫步', [PANDA, DEER, FOX]],
    ],
  },
  {
    name: '勇者之牙',
    icon: 'big/wolf',
    entries: [
      ['猎手', [WOLF, FOX]],
      ['王者对峙', [TIGER, WOLF]],
    ],
  },
  {
    name: '不动如山',
    icon: 'big/shield',
    entries: [
      ['守望', [TURTLE, PANDA]],
      ['铁壁', [TURTLE, UNICORN, TIGER]],
    ],
  },
  {
    name: '天空传说',
    icon: 'big/dragon-face',
    entries: [
      ['双翼', [PHOENIX, DRAGON]],
      ['月下誓约', [UNICORN, PHOENIX, DRAGON]],
    ],
  },
];

/** Series from this id on stand on a more precious ground. */
const PRECIOUS = 1010;
/**
 * Counted back from the precious id so that just the last series reaches it: with four series the
 * ids run from 1007 to 1010.
 */
const FIRST_SERIES = PRECIOUS - series.length + 1;

/** How far the pets of an entry must have been joined for each of its levels; from 8 on by their stars. */
const forms = [2, 3, 4, 5, 6, 7, 9, 12, 17];

/**
 * What each level of a skill entry asks for, in rising order: eight steps for skill levels, four
 * for stars.
 */
const skillSteps = [1, 5, 10, 20, 30, 40, 50, 60];
const starSteps = [2, 3, 4, 5];

/** Skills by their places, so that every career finds its own. */
const skillEntries: { name: string; places: number[]; isStar?: number }[] = [
  { name: '入门', places: [1, 2] },
  { name: '攻守兼备', places: [3, 4] },
  { name: '破阵', places: [5, 6, 7] },
  { name: '千锤百炼', places: [8, 9] },
  { name: '宗师', places: [10, 11, 12] },
  { name: '奥义', places: [13] },
  { name: '星光初现', places: [1, 2, 3], isStar: 1 },
  { name: '星河', places: [5, 7, 9], isStar: 1 },
  { name: '星辰之巅', places: [11, 12, 13], isStar: 1 },
];

/**
 * The second entry of the third series gets id 3001 + 200 + 1 = 3202 and group 3.
 */
const petEntries = series.flatMap(({ entries }, i) =>
  entries.map(([name, kinds], n) => ({ id: 3001 + 100 * i + n, name, kinds, group: i + 1 })),
);

/** What an entry gives at a level depends on how many it asks for. */
const rewardOf = (asked: number, level: number) => (level === 0 ? 0 : asked * 100 + level);

const A_LEVEL = 100;

function roleHandbookRewardsRef(): HandbookRewardRow[] {
  const attrOf = (value: number): AttrPair[] => [
    [atk_bonus, value],
    [hp_bonus, value],
    [def_bonus, value],
  ];
  // Entries ask for one to three things, so a longer list would need another number here. The nine
  // pet forms set the count of levels, which also covers the shorter skill steps. Two things at
  // level 3 give reward 203, with 600 for each of the three attributes.
  return [1, 2, 3].flatMap(asked =>
    levels(forms.length).map(level => ({
      id: rewardOf(asked, level),
      attr: attrOf(A_LEVEL * asked * level),
    })),
  );
}

function roleHandbookRef(): HandbookRow[] {
  // The added 0 makes a last row that asks for nothing, since no level follows it. At level 1 the
  // form is 3, so an owl, kind 2, is asked for as 11_000 + 200 + 3 = 11_203.
  const ofPets = petEntries.flatMap(({ id, name, kinds }) =>
    [...forms, 0].map((form, level) => ({
      id,
      level,
      name,
      reward: rewardOf(kinds.length, level),
      ...(form > 0 && { pets: kinds.map(kind => 11_000 + 100 * kind + form) }),
    })),
  );
  // Built like the pet rows, but each need is a place with the step to reach there: at level 1 the
  // first entry asks for step 5 at places 1 and 2.
  const ofSkills = skillEntries.flatMap(({ name, places, isStar }, i) =>
    [...(isStar ? starSteps : skillSteps), 0].map((step, level) => ({
      id: 4001 + i,
      level,
      name,
      reward: rewardOf(places.length, level),
      ...(isStar && { isStar }),
      ...(step > 0 && { skills: places.map((place): [number, number] => [place, step]) }),
    })),
  );
  return [...ofPets, ...ofSkills];
}

/**
 * The ids repeat the sums used for the rows above and must change together with them. Skills share
 * group 1 with the first pet series, and only the type keeps them apart.
 */
const HandbookAllRef = (): HandbookEntryRow[] => [
  ...petEntries.map(({ id, group }) => ({ id, type: Handbook.pets, group: String(group) })),
  ...skillEntries.map((_, i) => ({ id: 4001 + i, type: Handbook.skills, group: '1' })),
];

/**
 * The group is the position counted from 1, as text, just as the pet entries carry it; this is how
 * a series finds its entries.
 */
const roleHandbookSeriesRef = (): HandbookSeriesRow[] =>
  series.map(({ name, icon }, i) => ({
    id: FIRST_SERIES + i,
    name,
    icon,
    group: String(i + 1),
    sort: i + 1,
  }));

export const formulas = {
  roleHandbookRef,
  roleHandbookRewardsRef,
  HandbookAllRef,
  roleHandbookSeriesRef,
} satisfies Formulas;

export const references: References = [
  ['roleHandbookRef.pets', 'companionStarRef.id'],
  ['HandbookAllRef.id', 'roleHandbookRef.id'],
  ['roleHandbookSeriesRef.group', 'HandbookAllRef.group'],
];
