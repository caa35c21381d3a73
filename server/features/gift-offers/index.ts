import { isOfUse, rewardsFor } from '#features/gift-offers/rewards';
import type { GiftRow } from '#features/shop/rows';
import { FIRST_CAREER } from '#server/careers';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { hasFashion } from '#server/looks';
import { isOpenTo } from '#server/open-functions';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { GiftType, rechargeType, SHOUCHONGDISCOUNTID, SHOUCHONGID } from '#state/public-def/recharge';

/** A gift and when its offer began, in server seconds. */
type Offer = [giftId: number, start: number];

declare module '#server/players' {
  interface Player {
    offers: {
      /** The first charge as the client has it: gift, start or time of purchase, 1 once bought, the claimed days. */
      first: number[];
      advanced?: Offer;
      limited: Offer[];
      sales: Offer[];
      /** All that were ever offered, and all that were bought. */
      seen: number[];
      bought: number[];
    };
  }
}

const firstCharges: readonly number[] = [SHOUCHONGID, SHOUCHONGDISCOUNTID];
const DAYS = 3;

const rowOf = (giftId?: number): GiftRow | undefined => tables.giftRef.find(({ id }) => id === giftId);
const rows = (type: GiftType) => tables.giftRef.filter(row => row.type === type);

/** Those that come by themselves. */
const packs = [
  { list: 'limited', functionId: Functions.LIMITED_OFFERS, gifts: rows(GiftType.limited) },
  { list: 'sales', functionId: Functions.DIRECT_GIFTS, gifts: rows(GiftType.specialSale) },
] as const;

const runs =
  (now: number) =>
  ([giftId, start = 0]: readonly number[]): boolean =>
    start + (rowOf(giftId)?.effectTime ?? 0) > now;

const careerOf = ({ info }: Player) => info.roleType ?? FIRST_CAREER;

const hasLookOf = (player: Player, gift?: GiftRow): boolean =>
  rewardsFor(careerOf(player), gift?.rewards[0], tables).some(([itemId]) => hasFashion(player, itemId));

/** He can use what it brings, and has no such look yet. */
const isFor = (player: Player, gift: GiftRow): boolean =>
  isOfUse(careerOf(player), gift.rewards[0], tables) && !hasLookOf(player, gift);

const isBought = ([, , bought]: readonly number[]) => bought === 1;

/** Takes away what has run out, or has been claimed to the last day. */
function renew({ offers }: Player, now: number): void {
  const isRunning = runs(now);
  const { first, advanced } = offers;
  if (isBought(first) ? first.length >= 3 + DAYS : !isRunning(first)) offers.first = [];
  if (advanced && !isRunning(advanced)) delete offers.advanced;
  offers.limited = offers.limited.filter(isRunning);
  offers.sales = offers.sales.filter(isRunning);
}

function recordOf({ offers }: Player) {
  const { first, advanced, limited, sales } = offers;
  return {
    ...(first.length > 0 && { shouchong: first }),
    ...(advanced && { shouchongex: advanced }),
    xianshi: JSON.stringify(limited),
    zhigou: JSON.stringify(sales),
  };
}

/** For players who cannot go on: the first charge, and once they have it, one piece of its set after the other. */
function offerAfterDefeat(player: Player, now: number): number | undefined {
  const { offers } = player;
  const { first, seen, bought } = offers;
  if (!bought.some(id => firstCharges.includes(id))) {
    if (first.length > 0) return undefined;
    const giftId = seen.includes(SHOUCHONGID) ? SHOUCHONGDISCOUNTID : SHOUCHONGID;
    offers.first = [giftId, now, 0];
    return giftId;
  }
  const next = rows(GiftType.advancedFirstCharge).find(
    gift => !bought.includes(gift.id) && isFor(player, gift),
  );
  if (offers.advanced || !next) return undefined;
  offers.advanced = [next.id, now];
  return next.id;
}

function giveDay(player: Player, giftId: number, day: number) {
  const rewards = rowOf(giftId)?.rewards[day - 1];
  return giveAll(player, rewardsFor(careerOf(player), rewards, tables));
}

/** Whether the player has come so far that further packs are offered to him. */
function beginPacks(player: Player, now: number): boolean {
  const { offers } = player;
  const begun = packs.flatMap(({ list, functionId, gifts }) => {
    const fresh = gifts.filter(
      gift =>
        !offers.seen.includes(gift.id) &&
        (gift.open ?? []).every(each => meets(player, each)) &&
        isFor(player, gift),
    );
    if (fresh.length === 0 || !isOpenTo(player, functionId)) return [];
    offers[list].push(...fresh.map(({ id }): Offer => [id, now]));
    return fresh.map(({ id }) => id);
  });
  offers.seen.push(...begun);
  return begun.length > 0;
}

/** Whether an offer has ended because he has got the same elsewhere. */
function dropOwned(player: Player): boolean {
  const { offers } = player;
  const left = offers.sales.filter(([giftId]) => !hasLookOf(player, rowOf(giftId)));
  const isLess = left.length < offers.sales.length;
  if (isLess) offers.sales = left;
  return isLess;
}

const tell = (player: Player, { push }: Context, fresh = 0) =>
  push('onGiftOffers', { ...recordOf(player), fresh });

/** Gifts that are offered for some time: the first charge and what follows it, packs, and special sales. */
export default {
  begin(player, { now }) {
    player.offers ??= { first: [], limited: [], sales: [], seen: [], bought: [] };
    renew(player, now);
  },
  playerInfo: recordOf,
  answered(player, context) {
    const hasChanged = [dropOwned(player), beginPacks(player, context.now)].includes(true);
    if (hasChanged) tell(player, context);
  },
  goods: {
    [rechargeType.xianshi]: {
      sells: ({ typeId }) => rowOf(typeId) !== undefined,
      price(player, { typeId }, { now }) {
        renew(player, now);
        const { first, advanced = [], limited, sales } = player.offers;
        const open = [isBought(first) ? [] : first, advanced, ...limited, ...sales];
        if (!open.some(([giftId]) => giftId === typeId)) refuse('not offered now');
        const price = rowOf(typeId)?.price[0];
        return tables.recharge.find(({ id }) => id === price) ?? refuse('no price');
      },
      /** The offer may have run out since it was paid. */
      deliver(player, { typeId }, { now }) {
        const { offers } = player;
        const isOther = ([giftId]: Offer) => giftId !== typeId;
        if (firstCharges.includes(typeId) && !isBought(offers.first)) offers.first = [typeId, now, 1, 1];
        if (offers.advanced?.[0] === typeId) delete offers.advanced;
        offers.limited = offers.limited.filter(isOther);
        offers.sales = offers.sales.filter(isOther);
        offers.bought.push(typeId);
        return giveDay(player, typeId, 1);
      },
    },
  },
  needs: Functions.FIRST_CHARGE,
  services: [
    serve('connector.giftPackHandler.requestShouChong', (player, _, context) => {
      renew(player, context.now);
      const giftId = offerAfterDefeat(player, context.now);
      if (giftId === undefined) return {};
      player.offers.seen.push(giftId);
      tell(player, context, giftId);
      return {};
    }),
    serve('connector.giftPackHandler.requestShouchongReward', (player, { uid: day }, { now }) => {
      const { first } = player.offers;
      const [giftId = 0, boughtAt = 0, , ...claimed] = first;
      if (!isBought(first) || day < 1 || day > DAYS) refuse('no such reward');
      if (claimed.includes(day)) refuse('taken already');
      if (dayNumber(now) - dayNumber(boughtAt) < day - 1) refuse('not yet');
      const conditions = tables.shopConRef.firstRechargeCondition1[day - 1] ?? [];
      if (!conditions.every(each => meets(player, each))) refuse('not reached yet');
      first.push(day);
      return { rewards: giveDay(player, giftId, day) };
    }),
  ],
} satisfies Feature;
