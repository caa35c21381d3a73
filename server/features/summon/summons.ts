/*
 * Sells random draws from prize pools for tickets, money, score, free turns or ads, and keeps the
 * counts that steer the odds. A request first gets its pool's table row, which refuses closed
 * pools, then pays, and then draws card by card, each card changing the counts that the next one
 * sees. These counts live in `player.summons`, one record for each pool, and have to be set up by
 * `begin` before a request can find them. Whoever reads a record goes through `poolOf`, so that a
 * new day and a change in what is open to the player are noticed first.
 */
import type { PoolRow, PrizeRow } from '#features/summon/rows';
import type { ItemChange } from '#messages/records/item-change';
import { meetsNow } from '#server/activities';
import { careerRow } from '#server/careers';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, itemRow, pay } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { CycleOperType } from '#state/public-def/counters';
import { ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';

/** Of one day. */
interface Today {
  /**
   * Counted in draws, not in tickets spent: a draw of ten adds 10 even if money paid for a part of
   * it.
   */
  tickets: number;
  money: number;
  /**
   * Goes up by one for each prize that came from the wishes, so a draw of ten can add several.
   */
  wishes: number;
  ads: number;
  /** By size. */
  free: Record<number, number>;
}

interface Pool {
  /**
   * Draws of all days, however they were paid for. It picks the row of odds and is what milestones
   * are measured against.
   */
  total: number;
  /** Draws since the last one of the best quality. */
  unlucky: number;
  /**
   * Ids of prizes, replaced as a whole when the player sets his wishes.
   */
  wish: number[];
  /** Milestones that have been taken. */
  taken: number[];
  /**
   * Replaced by a fresh object when the day changes, while the other fields carry over.
   */
  today: Today;
}

declare module '#server/players' {
  interface Player {
    summons: {
      /** When the counts of today begin anew. */
      ends: number;
      /** By type. */
      pools: Record<number, Pool>;
    };
  }
}

const Paid = { ticket: 1, money: 2, free: 3, ad: 4 } as const;
/**
 * For a pool without `wishNum`: the wishes of the day do not get this far in practice.
 */
const UNLIMITED = 99_999;
/** The pool of pets. */
const PETS = 2001;

/**
 * A function and not a constant, because the counts are changed in place and pools would otherwise
 * share one object.
 */
const nothingYet = (): Today => ({ tickets: 0, money: 0, wishes: 0, ads: 0, free: {} });

const prizes = new Map(tables.callpropReward.map(row => [row.id, row]));

/** With a new day, what was counted by the day is forgotten. */
function renew({ summons, cycles }: Player): void {
  // Only a difference matters, not which moment is later. The 0 matches what `begin` sets, so
  // nothing is reset before the cycle has a value.
  const end = cycles[CycleOperType.Reset_time_Day0] ?? 0;
  if (summons.ends === end) return;
  summons.ends = end;
  for (const pool of Object.values(summons.pools)) pool.today = nothingYet();
}

function poolOf(player: Player, type: number): Pool {
  renew(player);
  const pool = player.summons.pools[type] ?? refuse('no such pool');
  // Wishes end with the career that could use them.
  pool.wish = pool.wish.filter(id => isOpen(player, prizes.get(id)!));
  return pool;
}

/** Refuses pools that are closed to the player. */
function rowOf(player: Player, type: number): PoolRow {
  // The conditions stand in another table, under the pool's `gamePlayType`. Without a row there,
  // or without `open` in it, the list is empty and the pool is open.
  const row = tables.callpropType.find(each => each.type === type) ?? refuse('no such pool');
  const { open = [] } = tables.FunctionOpenRef.find(({ refId }) => refId === row.gamePlayType) ?? {};
  if (!open.every(condition => meetsNow(player, condition))) refuse('the pool is closed');
  return row;
}

/**
 * Slots without a row in the table drop out like those whose conditions are not met. Callers use
 * only the number of slots.
 */
const wishSlots = (player: Player, { wish = [] }: PoolRow) =>
  wish.filter(id =>
    tables.callpropWish.find(row => row.id === id)?.condition.every(each => meets(player, each)),
  );

/** The player has come far enough for the prize, and a skill is of his career. */
function isOpen(player: Player, { reward: [first], condition = [] }: PrizeRow): boolean {
  // A prize is judged by its first reward alone.
  const item = itemRow(first![0]);
  // A piece names its skill in its first effect; any other item is looked up by its own id.
  const skill = item?.type === ItemType.ItemTypeSkillPiece ? item.effect?.[0] : item?.id;
  const skills = tables.skillRef?.filter(row => row.item && row.item === skill) ?? [];
  const careers = careerRow(player.info.roleType).areaCareerSkill;
  // An item that belongs to no skill is for every career.
  const isOwn = skills.length === 0 || skills.some(({ roleId = 0 }) => careers.includes(roleId));
  return isOwn && condition.every(each => meets(player, each));
}

function tiersOf(player: Player, type: number, total: number) {
  // Takes the last row whose `area` has been reached, which needs rows in rising order: with areas
  // 0, 10 and 50, a total of 12 gets the row of 10.
  const odds = tables.callpropBase.findLast(row => row.type === type && row.area <= total);
  // Qualities in `show1` and prize lists in `show2` belong together by index. The order of the
  // table is kept, since `greatOf` searches from the end.
  return (odds?.show1 ?? []).map(([quality, chance], i) => ({
    quality,
    chance,
    prizes: (odds?.show2?.[i] ?? []).flatMap(id => prizes.get(id) ?? []).filter(row => isOpen(player, row)),
  }));
}

type Tier = ReturnType<typeof tiersOf>[number];

/** The best that the player can use: of the very best skills, some have only pieces for any skill. */
function greatOf(tiers: readonly Tier[]): Tier | undefined {
  const isForAny = ({ reward: [first] }: PrizeRow) => {
    const item = itemRow(first![0]);
    return item?.type === ItemType.ItemTypeSkillPiece && !item.effect;
  };
  // A tier without any open prize is passed over too, because `every` holds for an empty list.
  return tiers.findLast(({ prizes }) => !prizes.every(isForAny));
}

/** After so many draws without it, the best quality comes for certain. */
const drawsToBest = (type: number) =>
  tables.callpropPool.find(({ id }) => id === type)?.draws ?? Number.POSITIVE_INFINITY;

/** Whole skills, which can be deployed at once, are what a first draw needs to bring. */
const isWhole = ({ reward: [first] }: PrizeRow) => itemRow(first![0])?.type !== ItemType.ItemTypeSkillPiece;

/**
 * Picks one prize and updates the counts, but gives nothing: the caller hands it out.
 */
function drawPrize(player: Player, row: PoolRow, pool: Pool, { random }: Context): Cost {
  const { type, wishNum = UNLIMITED, wishPer = 0 } = row;
  const tiers = tiersOf(player, type, pool.total);
  const best = greatOf(tiers);
  // The tiers above were read with the total before this draw. In a first draw of ten, only the
  // first card counts as first.
  const isFirst = pool.total++ === 0;
  // Counts this draw before comparing: with a limit of 80, the 80th draw after 79 misses is
  // certain. Without a best tier the weighted draw decides after all.
  const certain = ++pool.unlucky >= drawsToBest(type) && best;
  const drawn = isFirst ? tiers.filter(tier => tier.prizes.some(isWhole)) : tiers;
  const tier = certain || random.weighted(drawn, ({ chance }) => chance)!;
  // Also when the best came by luck. Comparing objects works because both come from the same
  // `tiers`.
  if (tier === best) pool.unlucky = 0;
  const choice = isFirst ? tier.prizes.filter(isWhole) : tier.prizes;
  // Wishes do not change which tier is drawn, only what is picked within it.
  const wished = choice.filter(({ id }) => pool.wish.includes(id));
  // Once the day's wishes are used up, a wished prize can still come by chance, as one among
  // equals, and is not counted.
  if (wished.length === 0 || pool.today.wishes >= wishNum) return random.pick(choice)!.reward[0]!;
  const others = choice.filter(prize => !wished.includes(prize));
  // A wish comes true exactly as often as its chance says: it has no part in what is drawn otherwise.
  if (others.length > 0 && !random.hits(wishPer)) return random.pick(others)!.reward[0]!;
  // Reached as well without a roll, when everything in the tier is wished for.
  pool.today.wishes++;
  return random.pick(wished)!.reward[0]!;
}

function draw(player: Player, row: PoolRow, times: number, context: Context) {
  const pool = poolOf(player, row.type);
  if (row.type === PETS) context.count(TaskConditionType.total_extractCompanionNew, times);
  // One after the other on the same record, so that a best prize on the third card starts the
  // count anew for the fourth.
  const won = Array.from({ length: times }, () => drawPrize(player, row, pool, context));
  // One entry for all draws together: 5 points a draw make 50 for ten.
  const points = (row.baseReward ?? []).map(([itemId, amount]): Cost => [itemId, amount * times]);
  // An entry for each card, each with the amount after it.
  const rewards: ItemChange[] = [...won, ...points].flatMap(prize => giveAll(player, [prize]));
  return { rewards, ...countsOf(player, row.type, pool) };
}

function countsOf(player: Player, type: number, { total, unlucky, today }: Pool) {
  // Uses the odds for the next draw, as the total already includes the last one. Quality 0 means
  // that no tier qualifies.
  const best = greatOf(tiersOf(player, type, total))?.quality ?? 0;
  return {
    total_record: total,
    quality: { [best]: drawsToBest(type) - unlucky },
    day_cost_item: today.tickets,
    day_cost_rmb: today.money,
    day_wish: today.wishes,
  };
}

/** Tickets; where some are missing from a draw of ten, money pays for them. */
function ticketCosts(player: Player, { itemCost, moneyCost }: PoolRow, size: 0 | 1): Cost[] {
  const [ticket, needed] = itemCost[size];
  const tickets = held(player, ticket);
  // Without a single ticket the full price in tickets is asked, not money.
  if (size === 0 || tickets === 0 || tickets >= needed) return [itemCost[size]];
  // Each missing ticket costs as much as a single draw for money: with 7 of 10 tickets and a price
  // of 100, that is 7 tickets and 300.
  const [currency, price] = moneyCost[0];
  return [
    [ticket, tickets],
    [currency, (needed - tickets) * price],
  ];
}

/** Takes what the draw costs, and counts it. */
function payFor(player: Player, row: PoolRow, times: 1 | 10, code: number): ItemChange[] {
  // Each way to pay checks its limit against the count before this draw, and counts only once
  // `pay` has returned.
  const { today } = poolOf(player, row.type);
  const size = times === 1 ? 0 : 1;
  switch (code) {
    case Paid.ticket: {
      if (today.tickets >= row.itemMax) refuse('no more for tickets today');
      const costs = pay(player, ...ticketCosts(player, row, size));
      today.tickets += times;
      return costs;
    }
    case Paid.money: {
      if (today.money >= row.moneyMax) refuse('no more for money today');
      const costs = pay(player, row.moneyCost[size]);
      today.money += times;
      return costs;
    }
    case Paid.free: {
      // The record goes by the number of draws, 1 or 10, but the table by index, 0 or 1.
      const used = today.free[times] ?? 0;
      if (used >= row.free[size]) refuse('no more free draws today');
      today.free[times] = used + 1;
      return [];
    }
    case Paid.ad:
      if (times !== 1 || today.ads >= row.ad) refuse('no more ads today');
      today.ads++;
      return [];
    default:
      return refuse('no such way to pay');
  }
}

/** Pools of skills and pets. */
export default {
  begin(player) {
    player.summons ??= { ends: 0, pools: {} };
    // Runs for existing players too, so that a pool new in the tables gets its record while the
    // others keep theirs.
    for (const { type } of tables.callpropType)
      player.summons.pools[type] ??= { total: 0, unlucky: 0, wish: [], taken: [], today: nothingYet() };
    renew(player);
  },
  services: [
    serve('connector.summonHandler.onChoukaInfo', player => ({
      pools: tables.callpropType.map(({ type }) => {
        // Lists closed pools as well, since `rowOf` is not asked here.
        const pool = poolOf(player, type);
        const { ads, free } = pool.today;
        const own = { type, wish: pool.wish, great_rewards: pool.taken, day_ad: ads, day_free: free };
        return { ...own, ...countsOf(player, type, pool) };
      }),
    })),
    serve('connector.summonHandler.onChouka', (player, { type, times, code }, context) => {
      const row = rowOf(player, type);
      if (times !== 1 && times !== 10) refuse('no such draw');
      // Can refuse again after wishes were set, because `poolOf` drops those that are no longer
      // open to the player.
      if (wishSlots(player, row).length > 0 && poolOf(player, type).wish.length === 0) refuse('no wish yet');
      const consumeItems = payFor(player, row, times, code);
      return { consumeItems, ...draw(player, row, times, context) };
    }),
    serve('connector.summonHandler.onScoreChouka', (player, { type, times }, context) => {
      const row = rowOf(player, type);
      if (!row.scoreCost || (times !== 1 && times !== 10)) refuse('no such draw');
      const [score, price] = row.scoreCost;
      const consumeItems = pay(player, [score, price * times]);
      // Draws for score bring no base points and leave the day's tickets and money alone, but
      // count towards the total and the certain best prize.
      return { consumeItems, ...draw(player, { ...row, baseReward: [] }, times, context) };
    }),
    serve('connector.summonHandler.onSetWish', (player, { type, idList }) => {
      const row = rowOf(player, type);
      if (idList.length > wishSlots(player, row).length) refuse('too many wishes');
      if (new Set(idList).size < idList.length) refuse('one wish twice');
      // Tests `wishArea` first, so that ids from the client are looked up only if the table lists
      // them. An empty list passes and clears the wishes.
      const canWish = (id: number) => row.wishArea?.includes(id) && isOpen(player, prizes.get(id)!);
      if (!idList.every(canWish)) refuse('no such wish');
      poolOf(player, type).wish = idList;
      return {};
    }),
    serve('connector.summonHandler.onChoukaGreatReward', (player, { type, num }) => {
      const milestone = tables.callpropGreatReward.find(row => row.type === type && row.num === num);
      const { total, taken } = poolOf(player, rowOf(player, type).type);
      if (!milestone || total < num || taken.includes(num)) refuse('no such reward');
      // Remembered by its number of draws, which is what the check above looks for.
      taken.push(num);
      return { rewards: giveAll(player, milestone.reward), num };
    }),
  ],
} satisfies Feature;
