/*
 * Runs an activity of rounds in which a player pays to join, researches the nodes of a random map
 * and is rewarded by how many succeed. `option` sends each request to `join`, `research` or the
 * shop. The state of a round lives in `record.roundInfo`, where a `baseRate` other than 0 means
 * that a round is on. `join` sets it, and `research` puts it back to 0 when the round ends and
 * pays. The shop and its free gifts depend on the day stored in the record.
 */
import { BUY, FREE } from '#features/exchange-mall/rows';
import {
  FULL,
  MachineOption,
  type MachineRecord,
  type MachineRound,
  researchedIn,
} from '#features/machinery/rows';
import { areaDayOf, type Run } from '#server/activities';
import { ActivityGifts } from '#server/activities/activity-gifts';
import { type Feature, refuse } from '#server/feature';
import { buyFrom } from '#server/features/exchange-mall/mall';
import { giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

type MachineRun = Run<MachineRecord>;

const { MACHINE_ACTIVITY } = ACTIVITY_MODE_TYPE;

const {
  activityMachineryConfigRef: config,
  activityMachineryMapRef: nodes = [],
  activityMachineryEventRef: events = [],
  activityMachineryAwardRef: awards = [],
  activityMachineryShopRef: shops = [],
} = tables;

/** Rounds in which research cannot fail, in units of 100,000. */
const LUCKY = 5000;

/**
 * The item that pays for joining; it is the second entry of the row's client data.
 */
const joinItemOf = ({ row }: Pick<MachineRun, 'row'>): number => Number(row.clientData?.[1]);

/**
 * Goods change with the day of the activity; a day without a shop row has none.
 */
const goodsOf = ({ group, record }: MachineRun): readonly number[] =>
  shops.find(row => row.group === group && row.type === record.areaDay)?.gift ?? [];

const gifts = new ActivityGifts(MACHINE_ACTIVITY, goodsOf, ({ giftpack }) => giftpack);

function join(run: MachineRun, baseRate: number): object {
  const { player, group, record, context } = run;
  const { random } = context;
  if (record.roundInfo.baseRate) refuse('a round is on');
  // Checked before `pay`, because the multiplier is also the number of items taken.
  if (!config!.awardDouble.includes(baseRate)) refuse('no such multiplier');
  const cost = pay(player, [joinItemOf(run), baseRate]);
  const ofGroup = nodes.filter(row => row.group === group);
  // The set makes each map equally likely, however many nodes it has.
  const mapId = random.pick([...new Set(ofGroup.map(({ mapGroup }) => mapGroup))])!;
  const choices = events.filter(row => row.group === group);
  // Events are drawn for all nodes at once, so what a node holds is settled before it is
  // researched. Every node starts with `nst` 0, which turns to 1 on success.
  record.roundInfo = {
    baseRate,
    baseScore: FULL,
    mapId,
    special: random.hits(LUCKY) ? 100 : 0,
    eventNode: Object.fromEntries(
      ofGroup
        .filter(({ mapGroup }) => mapGroup === mapId)
        .map(({ num }) => [num, { nst: 0, eId: random.pick(choices)!.id }]),
    ),
  };
  return { roundInfo: record.roundInfo, cost };
}

/** The round is over when all is researched, or the core is broken. Its nodes stay in sight until the next one. */
function research(run: MachineRun, num: number): object {
  const { player, group, record, context } = run;
  const { random } = context;
  const round: MachineRound = record.roundInfo;
  if (!round.baseRate) refuse('no round is on');
  // The number comes from the client, so only the round's own keys count, not inherited ones.
  const node = Object.hasOwn(round.eventNode, num) ? round.eventNode[num]! : refuse('no such node');
  if (node.nst === 1) refuse('researched already');
  const event = events.find(row => row.group === group && row.id === node.eId)!;
  // A `win` of 70 succeeds for draws 0 to 69 out of 0 to 99. A failed node keeps `nst` 0 and can
  // be tried again while the round lasts.
  if (round.special >= 100 || random.below(100) < event.win) node.nst = 1;
  else {
    const [least, most] = event.lose;
    // With `lose` [5, 10] the draw is 0 to 5, so 5 to 10 points go; the score stops at 0.
    round.baseScore = Math.max(0, round.baseScore - least - random.below(most - least + 1));
  }
  const done = researchedIn(round);
  if (round.baseScore > 0 && done < Object.keys(round.eventNode).length)
    return { node: num, roundInfo: round };
  // Rewards add up: with 3 nodes done, every row with `num` up to 3 pays. A broken core still pays
  // for what was done before.
  const reached = awards.filter(row => row.group === group && row.num <= done);
  const reward = reached.flatMap(row =>
    row.reward.map(([itemId, amount]) => [itemId, amount * round.baseRate] as const),
  );
  // Has to come after the rewards are multiplied, and opens the way for the next `join`.
  round.baseRate = 0;
  return { node: num, roundInfo: round, reward: giveAll(player, reward) };
}

/** Machines whose parts are researched one by one. */
export default {
  activities: {
    [MACHINE_ACTIVITY]: {
      begin: run => ({
        roundInfo: { baseRate: 0, baseScore: FULL, mapId: 1, special: 0, eventNode: {} },
        giftpack: {},
        areaDay: areaDayOf(
          run,
          shops.map(({ group, type }) => ({ group, areaDay: type })),
        ),
      }),
      // The mark shows if he can pay for at least the smallest join, or if a free gift waits.
      isRed: run => held(run.player, joinItemOf(run)) > 0 || gifts.hasFree(run),
      reward: (run, type, id) => (type === FREE ? gifts.takeFree(run, id) : refuse('no such reward')),
      // Fields that the client leaves out become 0, which the branches then judge like any other
      // value.
      option(run, { opt, baseRate = 0, node = 0, shopId = 0, shopNum = 0 }) {
        if (run.isOver) refuse('the activity is over');
        switch (opt) {
          case MachineOption.join:
            return join(run, baseRate);
          case MachineOption.research:
            return research(run, node);
          case BUY:
            return buyFrom(goodsOf(run), run, shopId, shopNum);
          default:
            return refuse('no such operation');
        }
      },
    },
  },
  goods: { [rechargeType.shopGift]: gifts.goods },
} satisfies Feature;
