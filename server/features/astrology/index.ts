/*
 * Configures the general prize draw for the star chart by handing it lookups into the star tables.
 * Rows for costs, prizes and milestones are picked by the group of the run and the area day in its
 * record, so areas of different age can see different ones. Those who draw most are ranked, and
 * the ranking has its own table of bands. The gifts serve both the draw and the shop purchases.
 */
import { areaDayOf } from '#server/activities';
import { ActivityGifts } from '#server/activities/activity-gifts';
import { type DrawRun, prizeDraw } from '#server/activities/prize-draws';
import { awaitPrizes } from '#server/activities/rank-prizes';
import type { Feature } from '#server/feature';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { WANXIANG_ZHANXING: ASTROLOGY } = ACTIVITY_MODE_TYPE;

const {
  activityGenericStarRef: stars = [],
  activityGenericStarRewardRef: prizes = [],
  activityGenericStarRechargeRef: milestones = [],
  activityGenericStarRankRef: ranks = [],
} = tables;

/**
 * Takes the run first and gives back a test for rows, which suits find and filter alike.
 */
const ofRun =
  ({ group, record }: DrawRun) =>
  (row: { group: number; areaDay: number }) =>
    row.group === group && row.areaDay === record.areaDay;

const starOf = (run: DrawRun) => stars.find(ofRun(run));

/**
 * Both ends of a section belong to it. A rank outside all sections finds nothing, which means no
 * minimum and no prize.
 */
const bandOf = (group: number, rank: number) =>
  ranks.find(({ section: [first, last], ...row }) => row.group === group && first <= rank && rank <= last);

const crystals = new ActivityGifts(
  ASTROLOGY,
  run => starOf(run)?.gift ?? [],
  ({ giftpack }) => giftpack,
);

/** So often the keenest residents look at the stars in a week: they draw as often as the first place asks for. */
const KEENEST = 700;

const leastFor = (group: number, rank: number) => bandOf(group, rank)?.least ?? 0;

/** Prizes of a chart of stars, and a ranking of those who draw most. */
export default {
  activities: {
    [ASTROLOGY]: {
      ...prizeDraw({
        costOf: run => starOf(run)?.cost ?? 0,
        prizesOf: run => prizes.filter(ofRun(run)),
        milestonesOf: run => milestones.filter(ofRun(run)),
        gifts: crystals,
        areaDayOf: run => areaDayOf(run, stars),
        drawn: awaitPrizes,
      }),
      rankedBy: ({ totalNum }) => totalNum,
      // Scales a resident's activity so that 700 times equals the minimum for first place. If that
      // minimum were 1400, 350 times would count as 700 draws.
      ofResidents: (times, group) => Math.floor((times * leastFor(group, 1)) / KEENEST),
      leastFor,
      prizeFor: (group, rank) => bandOf(group, rank)?.reward,
    },
  },
  goods: { [rechargeType.shopGift]: crystals.goods },
} satisfies Feature;
