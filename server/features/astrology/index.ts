import { areaDayOf, runsOf } from '#server/activities';
import { ActivityGifts } from '#server/activities/activity-gifts';
import { type DrawRun, prizeDraw } from '#server/activities/prize-draws';
import { awaitPrizes } from '#server/activities/rank-prizes';
import type { Feature } from '#server/feature';
import { isTownsman, peopleAbout } from '#server/people/townsfolk';
import { Random } from '#server/random';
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

const ofRun =
  ({ group, record }: DrawRun) =>
  (row: { group: number; areaDay: number }) =>
    row.group === group && row.areaDay === record.areaDay;

const starOf = (run: DrawRun) => stars.find(ofRun(run));

const bandOf = (group: number, rank: number) =>
  ranks.find(({ section: [first, last], ...row }) => row.group === group && first <= rank && rank <= last);

const crystals = new ActivityGifts(
  ASTROLOGY,
  run => starOf(run)?.gift ?? [],
  ({ giftpack }) => giftpack,
);

/** Each time a player looks at the stars, somebody else has drawn about as often. */
const A_LOOK = 20;

/** So that there is somebody to compete with. */
function letOthersDraw({ player, context }: DrawRun, times: number): void {
  // Luck of their own: what players draw shall not hang on it.
  const random = new Random(context.now);
  const rival = isTownsman(player) ? undefined : random.pick(peopleAbout(context, player));
  const [run] = rival ? runsOf(rival, ASTROLOGY) : [];
  if (run) run.record.totalNum += random.below(2 * times + 1);
}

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
        drawn(run, times) {
          awaitPrizes(run);
          letOthersDraw(run, times);
        },
      }),
      asked: run => letOthersDraw(run, A_LOOK),
      rankedBy: ({ totalNum }) => totalNum,
      leastFor: (group, rank) => bandOf(group, rank)?.least ?? 0,
      prizeFor: (group, rank) => bandOf(group, rank)?.reward,
    },
  },
  goods: { [rechargeType.shopGift]: crystals.goods },
} satisfies Feature;
