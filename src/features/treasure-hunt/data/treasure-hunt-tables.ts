/*
 * Builds the tables of the treasure hunt: the pools of great rewards and one row for each floor.
 * The length of greatRewards sets the number of floors, and each floor points to its pool by id.
 * The references name the columns whose values must be found in another table.
 */
import { GEM_BAG } from '#features/equipment/items';
import type { HuntFloorRow, HuntPoolRow } from '#features/treasure-hunt/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';

const {
  ItemIdBox: LIGHT_STONE,
  ItemIdCoin: COIN,
  ItemIdEquipUpgrade: CHARCOAL,
  ItemIdExtractPet: PET_TICKET,
  ItemIdExtractSkill: SKILL_TICKET,
  ItemIdGold: GOLD,
  ItemTreasureHuntCoin: PICK,
} = ItemIdStatic;
const [LUCKY_BAG, DEW, BADGE] = [3011, 10_001, 112_007];

/** Great rewards by floor. */
const greatRewards = [1, 1, 2, 2, 2, 3, 3, 3, 3, 3, 4, 4];

/** The first floors choose from the first pool, and so on. */
const FLOORS_OF_POOL = 4;

/**
 * Twelve floors at four to a pool need three pools. Each needs at least four entries, since its
 * floors show the first four in turn.
 */
const pools: HuntPoolRow['reward'][] = [
  [
    [GEM_BAG, 2],
    [LUCKY_BAG, 2],
    [SKILL_TICKET, 5],
    [PET_TICKET, 5],
    [DEW, 50],
  ],
  [
    [GEM_BAG, 5],
    [LUCKY_BAG, 5],
    [SKILL_TICKET, 10],
    [PET_TICKET, 10],
    [GOLD, 120],
  ],
  [
    [11_405, 1],
    [28_017, 1],
    [GEM_BAG, 10],
    [LUCKY_BAG, 10],
    [GOLD, 240],
  ],
];

/**
 * Ids count from 1, and greatReward below adds 1 to the index to match.
 */
const activityGenericTreasureHuntPoolRef = (): HuntPoolRow[] =>
  pools.map((reward, i) => ({ id: i + 1, reward }));

const activityGenericTreasureHuntRewardRef = (): HuntFloorRow[] =>
  greatRewards.map((greatRewardNum, i) => {
    const floor = i + 1;
    // Floor 6 has index 5, so it uses pool index 1, id 2, and shows that pool's second entry. It
    // allows 3 great rewards, and its ordinary ones include 45 LIGHT_STONE and 4500 COIN.
    const pool = Math.floor(i / FLOORS_OF_POOL);
    return {
      group: 1,
      floor,
      timeId: 1,
      greatRewardNum,
      greatReward: pool + 1,
      cost: [PICK, 1],
      reward: [
        [LIGHT_STONE, 15 + 5 * floor],
        [COIN, 1500 + 500 * floor],
        [CHARCOAL, 8 + 2 * floor],
        [GOLD, 8 + 2 * floor],
        [BADGE, 4 + floor],
      ],
      desc: `选择${greatRewardNum}份大奖`,
      showGreatReward: pools[pool]![i % FLOORS_OF_POOL]!,
    };
  });

export const formulas = {
  activityGenericTreasureHuntPoolRef,
  activityGenericTreasureHuntRewardRef,
} satisfies Formulas;

/**
 * The 0 at the end stands for the first part of a pair, the item's id; amounts refer to nothing.
 */
export const references: References = [
  ['activityGenericTreasureHuntRewardRef.cost.0', 'itemRef.id'],
  ['activityGenericTreasureHuntRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericTreasureHuntRewardRef.showGreatReward.0', 'itemRef.id'],
  ['activityGenericTreasureHuntRewardRef.greatReward', 'activityGenericTreasureHuntPoolRef.id'],
  ['activityGenericTreasureHuntPoolRef.reward.0', 'itemRef.id'],
];
