/*
 * Builds the table rows for the red packet activity: when its rounds run, what the totals of
 * caught packets earn, and which kinds of packet there are. All rounds and rewards share one
 * group, by which the game later selects them.
 */
import { type PacketKind, type RainReward, type RainRound, SPECIAL } from '#features/red-packet-rain/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;

const GROUP = 1;
/** Three in an hour, for the eight hours of the activity. */
const ROUNDS = 24;
/** Seconds. */
const EVERY = 1200;
/**
 * Seconds between the opening of a round and its first packets; the rain itself then lasts RAIN
 * seconds.
 */
const GATHERING = 60;
const RAIN = 180;

const activityGenericRedpackRoundRef = (): RainRound[] =>
  levels(ROUNDS).map(id => {
    // Round 1 has the times 0, 60 and 240, round 2 has 1200, 1260 and 1440. Counted from the start
    // of the activity, they mark opening, rain and end.
    const opens = (id - 1) * EVERY;
    return {
      group: GROUP,
      id,
      max: 20,
      interval: [700, 1400],
      num: [2, 4],
      times: [opens, opens + GATHERING, opens + GATHERING + RAIN],
    };
  });

/**
 * The three lists go together by position: 5 packets earn 3 of ItemIdSpeedUp, 120 earn 200 gold.
 * With 20 packets a round, 120 takes six full rounds. Conditions must stay ascending, since
 * readers filter the rows without sorting them.
 */
const activityGenericRedpackRewardRef = (): RainReward[] =>
  [5, 20, 40, 80, 120].map((condition, i) => ({
    group: GROUP,
    condition,
    reward: [
      [
        [ItemIdSpeedUp, ItemIdGold, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold][i]!,
        [3, 50, 3, 3, 200][i]!,
      ],
    ],
  }));

/**
 * A packet names its kind by this id, and the type SPECIAL decides which one gets the special look
 * and handling.
 */
const activityGenericRedpackRef = (): PacketKind[] => [
  {
    id: 1,
    type: 0,
    name: '金币红包',
    items: [
      [ItemIdCoin, 500],
      [ItemIdCoin, 1000],
      [ItemIdCoin, 2000],
    ],
  },
  {
    id: 2,
    type: 0,
    name: '宝箱红包',
    items: [
      [ItemIdBox, 5],
      [ItemIdSpeedUp, 1],
    ],
  },
  {
    id: 3,
    type: SPECIAL,
    name: '幸运红包',
    items: [
      [ItemIdGold, 50],
      [ItemIdExtractPet, 1],
      [ItemIdExtractSkill, 1],
    ],
  },
];

export const formulas = {
  activityGenericRedpackRoundRef,
  activityGenericRedpackRewardRef,
  activityGenericRedpackRef,
} satisfies Formulas;

export const references: References = [
  ['activityGenericRedpackRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericRedpackRef.items.0', 'itemRef.id'],
];
