import { gameApi } from '#startup/game-api';
import { once } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { placesFor, showPropSourceView, unionSameItem } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import type { PoolRow } from './rows';
import { SummonDrawCode, type SummonDrawReply } from './summon-api';
import type { DrawSize } from './summon-data';

const { ItemIdGold: GOLD } = ItemIdStatic;

const Question = { payGold: 150_004, getGold: 150_005, buyTickets: 150_006 } as const;

const nameOf = (itemId: number) => sysData.sysItem.getItemCfg(itemId)?.name ?? '';
const ticketOf = ({ itemCost: [[ticket]] }: PoolRow) => ticket;

/** Whether the item is one of those that pay for draws. */
export const paysFor = ({ itemCost: [[ticket]], moneyCost: [[money]] }: PoolRow, itemId: number): boolean =>
  itemId === ticket || itemId === money;

/** What a draw costs: tickets or, when the player has none or may use no more today, money. */
export function costOf(pool: PoolRow, size: DrawSize) {
  const { type, itemCost, itemMax, moneyCost, moneyMax } = pool;
  const hasTickets =
    playerData.bag.getAmount(ticketOf(pool)) > 0 &&
    playerData.summonData.getUsedDaySummonItemCount(type) < itemMax;
  const [itemId, amount] = (hasTickets || moneyMax === 0 ? itemCost : moneyCost)[size === 1 ? 0 : 1];
  return { itemId, amount, isEnough: playerData.bag.getAmount(itemId) >= amount };
}

/** Where the player may wish for something, nothing is drawn before he has. */
export function lacksWish({ type }: PoolRow): boolean {
  const isOpen = sysData.sysSummon.getOpenWishByType(type).length > 0;
  return isOpen && playerData.summonData.getSummonWishItems(type).length === 0;
}

/**
 * Tells what is missing, or asks whether to pay; `draw` hears how the draw is paid. The cards of one draw offer the next
 * with `isAgain`: nothing opens over them then, and only the server minds the limits of the day.
 */
export function askToPay(
  pool: PoolRow,
  size: DrawSize,
  draw: (code: SummonDrawCode) => void,
  isAgain = false,
): void {
  const { type, itemMax, moneyMax } = pool;
  const { summonData } = playerData;
  const { itemId, isEnough } = costOf(pool, size);
  const isTicket = itemId === ticketOf(pool);
  const topUp = size === 10 && isTicket ? summonData.getSummonItemCompleteInfo(type) : undefined;
  const isUsedUp = isTicket
    ? summonData.getUsedDaySummonItemCount(type) >= itemMax
    : summonData.getUsedDaySummonRmbCount(type) >= moneyMax;
  if (!isEnough && !topUp?.complete) showShortage(itemId, isAgain);
  else if (isUsedUp && !isAgain) viewManage.showTips(`今日${nameOf(itemId)}抽奖次数已达上限`);
  else if (topUp?.complete) {
    const [[currency]] = pool.moneyCost;
    const values = [nameOf(itemId), nameOf(currency), topUp.moneyAmount, topUp.fixAmount!, nameOf(itemId)];
    confirmByTips(Question.buyTickets, () => draw(SummonDrawCode.ticket), { values });
  } else if (itemId === GOLD) confirmByTips(Question.payGold, () => draw(SummonDrawCode.money));
  else draw(isTicket ? SummonDrawCode.ticket : SummonDrawCode.money);
}

function showShortage(itemId: number, isAgain: boolean): void {
  const [source] = placesFor(itemId);
  viewManage.showTips(`${nameOf(itemId)}不足`);
  if (itemId === GOLD && source)
    confirmByTips(Question.getGold, () => sysData.sysFuncOpen.goHome(source.openId));
  if (itemId !== GOLD && !isAgain) showPropSourceView(itemId);
}

function store(type: number, reply: SummonDrawReply | undefined): SummonDrawReply | undefined {
  if (!reply) return undefined;
  playerData.summonData.count(type, reply);
  void playerData.bag.resultData([...(reply.consumeItems ?? []), ...(reply.rewards ?? [])]);
  return reply;
}

function countUnpaid(type: number, size: DrawSize, code: SummonDrawCode): void {
  const { summonData } = playerData;
  if (code === SummonDrawCode.ad) summonData.setSummonAdCount(type, summonData.getSummonAdCount(type) + 1);
  if (code !== SummonDrawCode.free) return;
  summonData.setUsedFreeSummonCount(type, size, summonData.getUsedFreeSummonCount(type, size) + 1);
}

/** One request at a time for each pool, from wherever it comes. */
const drawOf = (type: number) => `summon ${type}`;

/** How many a great draw makes, ten at a time. */
export const HUNDRED = 100;

/** Draws, and stores what it brings. */
export function drawFrom(
  { type }: PoolRow,
  times: DrawSize | typeof HUNDRED,
  code: SummonDrawCode,
): Promise<SummonDrawReply | undefined> {
  const ask = async (size: DrawSize) => {
    const reply = store(type, await gameApi.summonApi.summon(type, size, 0, code));
    if (reply) countUnpaid(type, size, code);
    return reply;
  };
  return once(drawOf(type), async () => {
    if (times !== HUNDRED) return ask(times);
    const done: SummonDrawReply[] = [];
    for (let drawn = 0; drawn < HUNDRED; drawn += 10) {
      const reply = await ask(10);
      if (reply) done.push(reply);
    }
    const last = done.at(-1);
    return last && { ...last, rewards: unionSameItem(done.flatMap(({ rewards = [] }) => rewards)) };
  });
}

export function drawForScore({ type }: PoolRow, times: number): Promise<SummonDrawReply | undefined> {
  return once(drawOf(type), async () => store(type, await gameApi.summonApi.scoreSummon(type, times)));
}
