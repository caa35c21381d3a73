import type {
  ActiveCfg,
  ActiveEventCfg,
  ActiveGiftRow,
  ActiveRankRow,
  ActiveScoreRow,
  ActiveStrengthRow,
} from '#features/activities/rows';
import { SystemActiveType } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;
const { homeReap, fish, homeResBox, strengthen } = SystemActiveType;

/** An event runs for three days. */
const DAYS = 3;
/** What one use of the system brings. */
const SCORE = 10;
/** How much more often strengthening succeeds while its event runs, in percent. */
const STRENGTHENED = 5;

/** One after the other, each for the use of another system. */
const events = [
  {
    activityType: strengthen,
    name: '强化',
    use: '强化装备1次',
    banner: 'emoji/hammer-and-wrench',
    also: `\n活动期间强化成功率提高${STRENGTHENED}%`,
  },
  { activityType: homeReap, name: '庄园', use: '庄园收获1次', banner: 'emoji/sheaf-of-rice' },
  { activityType: fish, name: '钓鱼', use: '钓鱼1次', banner: 'emoji/fishing-pole' },
  {
    // Boxes lie in the rock only while it runs, and none is empty.
    activityType: homeResBox,
    name: '矿场',
    use: '矿场开出1个宝箱',
    banner: 'emoji/pick',
    chance: WHOLE,
  },
].map((event, i) => ({ also: '', chance: 10_000, ...event, group: i + 1, score: 49_001 + i }));

const activeActivityCfg = (): ActiveCfg[] =>
  events.map(({ group, activityType, score, banner, name }) => ({
    group,
    activityType,
    score,
    banner,
    rankName: `${name}积分`,
    fishShow: [ItemIdGold, ItemIdExtractSkill, ItemIdExtractPet, ItemIdSpeedUp],
    rankRewardShow: [
      [ItemIdGold, 2000],
      [ItemIdExtractSkill, 40],
      [ItemIdExtractPet, 40],
    ],
  }));

/** Each day asks for more than the one before. */
const activeActivityScoreCfg = (): ActiveScoreRow[] =>
  events.flatMap(({ group }) =>
    levels(DAYS).flatMap(day =>
      [2, 5, 10, 20, 40].map((uses, step) => ({
        id: 1000 * group + 100 * day + step + 1,
        group,
        day,
        score: SCORE * uses * day,
        reward: [
          step % 2 === 0 ? [ItemIdCoin, 1000 * (step + 1) * day] : [ItemIdSpeedUp, step + day],
          [ItemIdGold, 10 * (step + 1) * day],
        ],
      })),
    ),
  );

/** Who has less than the least score of a place stands behind it. */
const activeActivityRankCfg = (): ActiveRankRow[] => {
  const bands = [
    [1, 1, 300, 2000],
    [2, 2, 200, 1500],
    [3, 3, 150, 1000],
    [4, 10, 80, 600],
    [11, 50, 20, 200],
  ] as const;
  return events.flatMap(({ group }) =>
    bands.map(([rankMin, rankMax, uses, gold]) => ({
      group,
      rankMin,
      rankMax,
      minScore: SCORE * uses,
      reward: [
        [ItemIdGold, gold],
        [ItemIdExtractSkill, gold / 50],
        [ItemIdExtractPet, gold / 50],
      ],
    })),
  );
};

const activeActivityEventCfg = (): ActiveEventCfg[] =>
  events.map(({ group, activityType, use, name, also, chance }) => ({
    group,
    evType: activityType,
    score: SCORE,
    scoreDesc: `${use}，获得${SCORE}积分`,
    chance,
    probRewards: [[ItemIdGold, 10]],
    probRewardDesc: `${chance < WHOLE ? '有概率' : ''}额外获得勾玉${also}`,
    rewardDesc: `${name}活动的额外奖励`,
  }));

/** The goods stand in `shopRef.system-active`. */
const activeActivityGiftCfg = (): ActiveGiftRow[] =>
  events.flatMap(({ group }) => levels(DAYS).map(day => ({ group, day, shopId: 44_000 + day })));

/** In units of 100,000. */
const activeActivitystrengthenCfg = (): ActiveStrengthRow[] =>
  levels(30).map(level => ({ group: 1, level: level - 1, prob: 1000 * STRENGTHENED }));

export const formulas = {
  activeActivityCfg,
  activeActivityScoreCfg,
  activeActivityGiftCfg,
  activeActivityRankCfg,
  activeActivityEventCfg,
  activeActivitystrengthenCfg,
} satisfies Formulas;

export const references: References = [
  ['activeActivityCfg.score', 'itemRef.id'],
  ['activeActivityScoreCfg.reward.0', 'itemRef.id'],
  ['activeActivityGiftCfg.shopId', 'shopRef.id'],
  ['activeActivityRankCfg.reward.0', 'itemRef.id'],
  ['activeActivityEventCfg.probRewards.0', 'itemRef.id'],
];
