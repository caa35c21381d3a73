/*
 * Builds the service for activities in which a player pays items to draw prizes by weight, with a
 * sure prize after enough draws and milestone rewards beside them. `prizeDraw` takes the parts in
 * which such activities differ and sends each operation to a draw, a choice or a purchase. All of
 * them work on the same record, whose counters decide when the sure prize is due.
 */
import {
  DrawOption,
  MILESTONE,
  type MilestoneRow,
  noDraws,
  type PrizeDrawRecord,
  type PrizeRow,
} from '#features/prize-draws/rows';
import { canClaim, lacksChoice, rewardOf } from '#features/prize-draws/rules';
import type { ItemChange } from '#messages/records/item-change';
import type { ActivityService, Run } from '../activities';
import { refuse } from '../feature';
import { asOfNow, giveAll, held, pay } from '../items';

export type DrawRun = Run<PrizeDrawRecord>;

export interface PrizeDraw {
  /** The item that a draw takes. */
  costOf(run: DrawRun): number;
  prizesOf(run: DrawRun): readonly PrizeRow[];
  milestonesOf(run: DrawRun): readonly MilestoneRow[];
  /** What it sells beside the draws. */
  gifts: {
    hasFree(run: DrawRun): boolean;
    takeFree(run: DrawRun, id: number): ItemChange[];
    buy(run: DrawRun, id: number): object;
  };
  /**
   * Called while the record is still being made, so it gets a run without one.
   */
  areaDayOf?(run: Omit<DrawRun, 'record'>): number;
  drawn?(run: DrawRun, times: number): void;
}

/** Draws at once. */
const SIZES: readonly number[] = [1, 10, 100];

/** The sure prize comes when it is due, and then counts anew. */
function drawOne({ record, context }: DrawRun, prizes: readonly PrizeRow[]): PrizeRow {
  record.totalNum++;
  // `times` counts since the last prize that has a `times` of its own, while `totalNum` is not
  // reset here. If a prize has `times` 10 and the record stands at 9, this draw makes it 10 and
  // the prize is due.
  record.times++;
  const due = prizes.find(({ times }) => times !== undefined && record.times >= times);
  const prize = due ?? context.random.weighted(prizes, ({ weight }) => weight)!;
  // This also holds when such a prize is won by weight: won on the 4th draw, it is due again only
  // after 10 more.
  if (prize.times !== undefined) record.times = 0;
  return prize;
}

function draw(run: DrawRun, cost: number, prizes: readonly PrizeRow[], times: number): object {
  const { player, record } = run;
  if (run.isOver) refuse('the activity is over');
  if (!SIZES.includes(times)) refuse('not so many at once');
  // All refusals come before `pay`, so a refused draw costs nothing.
  if (lacksChoice(prizes, record)) refuse('a prize has to be chosen first');
  const consumeItems = pay(player, [cost, times]);
  // One after another on the same record: with 5 already counted and a prize due at 10, the fifth
  // of ten draws brings it.
  const won = Array.from({ length: times }, () => drawOne(run, prizes));
  // The rarest come first: the client presents the first one that the player has chosen.
  const reward = giveAll(
    player,
    won.toSorted((a, b) => a.weight - b.weight).map(prize => rewardOf(prize, record.selectRewards)!),
  );
  // `randIds` keeps the order of drawing, as `toSorted` leaves `won` alone; only `reward` is
  // sorted.
  return {
    data: record,
    randIds: won.map(({ id }) => id),
    reward,
    consumeItems: asOfNow(player, consumeItems),
  };
}

function choose({ record }: DrawRun, prizes: readonly PrizeRow[], prizeId: number, position: number): object {
  const prize = prizes.find(({ id }) => id === prizeId);
  // Positions count from 0, so a prize with three rewards takes 0 to 2. With a single reward there
  // is no choice.
  if (!prize || prize.reward.length < 2 || position >= prize.reward.length) refuse('nothing to choose');
  record.selectRewards[prizeId] = position;
  return { data: record };
}

/** An activity whose prizes lie on a board, with rewards for many draws. */
export function prizeDraw(parts: PrizeDraw): ActivityService<PrizeDrawRecord> {
  const { costOf, prizesOf, milestonesOf, gifts } = parts;
  return {
    begin: run => ({ ...noDraws(), areaDay: parts.areaDayOf?.(run) ?? 0 }),
    isRed: run =>
      held(run.player, costOf(run)) > 0 ||
      milestonesOf(run).some(row => canClaim(run.record, row)) ||
      gifts.hasFree(run),
    option(run, { opt, num = 0, confId = 0, selectId = 0, shopId = 0 }) {
      if (opt === DrawOption.choose) return choose(run, prizesOf(run), confId, selectId);
      if (opt === DrawOption.buy) return gifts.buy(run, shopId);
      if (opt !== DrawOption.draw) refuse('no such operation');
      const reply = draw(run, costOf(run), prizesOf(run), num);
      // Reached only when the draw was not refused, so `num` is 1, 10 or 100.
      parts.drawn?.(run, num);
      return reply;
    },
    reward(run, type, value) {
      // Any other `type` is itself the id of a free gift, and `value` is ignored.
      if (type !== MILESTONE) return gifts.takeFree(run, type);
      // Unlike a draw, this does not ask for `isOver`: milestones can still be taken after the
      // end, while the run can be claimed from.
      const row = milestonesOf(run).find(({ id }) => id === value);
      if (!row || !canClaim(run.record, row)) refuse('nothing to be taken');
      run.record.getRewards.push(value);
      return giveAll(run.player, row.reward);
    },
  };
}
