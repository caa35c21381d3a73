import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, showPropSourceView } from '#state/utils';
import { celebrate } from '#ui/views/celebrate';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import type { DrawType } from '../sys-shop';

/** How many cards a draw for tickets brings. */
export type DrawSize = 15 | 35;

interface DrawKind {
  functionId: FunctionOpenId;
  /** Counts the ads of today. */
  ads: CycleOperType;
  level: 'extractSkillLv' | 'extractCompanionLv';
  experience: 'extractSkillExp' | 'extractCompanionExp';
}

export const drawKinds: Readonly<Record<DrawType, DrawKind>> = {
  1: {
    functionId: Functions.SKILL_DRAWS,
    ads: CycleOperType.Day0_extractSkillAd,
    level: 'extractSkillLv',
    experience: 'extractSkillExp',
  },
  2: {
    functionId: Functions.PET_DRAWS,
    ads: CycleOperType.Day0_extractCompanionAd,
    level: 'extractCompanionLv',
    experience: 'extractCompanionExp',
  },
};

const BUY_TICKETS = 150_001;

const ticketOf = (type: DrawType): number => {
  const { extractSkillItem, extractCompanionItem } = sysData.sysShop.extractRef;
  return type === 1 ? extractSkillItem : extractCompanionItem;
};

function ticketsFor(type: DrawType, size: DrawSize): number {
  const config = sysData.sysShop.extractRef;
  const costs =
    type === 1
      ? { 15: config.extractSkillCost15, 35: config.extractSkillCost35 }
      : { 15: config.extractCompanionCost15, 35: config.extractCompanionCost35 };
  return costs[size];
}

/** What a draw takes of the player: tickets as far as he has them, and for the rest what they cost. */
export function costOf(type: DrawType, size: DrawSize) {
  const ticket = ticketOf(type);
  const needed = ticketsFor(type, size);
  const tickets = Math.min(needed, playerData.bag.getAmount(ticket));
  const missing = needed - tickets;
  const { costItemId = 0, price = [] } = sysData.sysShop.findByIdItemPrice(ticket) ?? {};
  return { ticket, tickets, missing, costItemId, cost: missing * (price[0]?.[1] ?? 0) };
}

/** Draws for ads that are left today, and how many there are each day. */
export function adsOf(type: DrawType): { left: number; most: number } {
  const { extractSkillVideo, extractCompanionVideo } = sysData.sysShop.extractRef;
  const most = type === 1 ? extractSkillVideo : extractCompanionVideo;
  return { left: Math.max(0, most - playerData.cycle.getCysNum(drawKinds[type].ads)), most };
}

type Drawn = (rewards: readonly ItemChange[]) => void;

/** The rewards are the player's when `drawn` shows them; a draw that fails gives none. */
async function request(
  type: DrawType,
  times: number,
  autoBuy: number,
  isAd: number,
  drawn: Drawn,
): Promise<readonly ItemChange[]> {
  const result = await gameApi.shopApi.extract(type, times, autoBuy, isAd);
  if (result.code !== MsgCode.OK) {
    CCError('抽卡-shopApi.extract', result.msg);
    // The counters of ads may differ from those of the server.
    if (isAd === 1) void playerData.cycle.getCycleRefresh();
    return [];
  }
  const { consumeItems = [], rewards = [], newLevel = 0, newExp = 0 } = result.data;
  void playerData.bag.resultData([...consumeItems, ...rewards]);
  const hasRisen = playerData.role.setExtract(type, newLevel, newExp);
  if (isAd === 1) countAd(type);
  void audioManage.playOneShot('sound/sound_10');
  drawn(rewards);
  tellRed(RedPointType.shop);
  if (hasRisen) sysData.sysFuncOpen.openSummonUpgradeView(type, newLevel);
  return rewards;
}

/** One at a time, from wherever it is asked for, until the first of its special cards has its view. */
const drawPaid = oneAtATime(
  async (type: DrawType, size: DrawSize, autoBuy: number, pause: number, drawn: Drawn) => {
    const rewards = await request(type, size, autoBuy, 0, drawn);
    await celebrateBest(type, rewards, pause);
  },
);

function countAd(type: DrawType): void {
  const { cycle, shop } = playerData;
  const { ads } = drawKinds[type];
  shop.addExtractJs(type);
  cycle.countUp(ads);
}

/** Pays with tickets, or asks whether to buy the missing ones. `pause` is in seconds, before special cards get a view. */
export function onExtract(type: DrawType, size: DrawSize, pause: number, drawn: Drawn): void {
  const { ticket, missing, costItemId, cost } = costOf(type, size);
  const draw = (autoBuy: number) => void drawPaid(type, size, autoBuy, pause, drawn);
  if (missing === 0) draw(0);
  else if (playerData.bag.getAmount(costItemId) < cost) showPropSourceView(ItemIdStatic.ItemIdGold);
  else {
    const values = [pictureOf(costItemId), cost, pictureOf(ticket), missing];
    if (wantsNoQuestion()) draw(1);
    else confirmByTips(BUY_TICKETS, () => draw(1), { values });
  }
}

/** The player has said so today. */
function wantsNoQuestion(): boolean {
  const quiet = playerData.role.extractShop;
  const today = new Date(getSecond() * 1000);
  return (
    quiet?.id === 1 &&
    quiet.year === today.getFullYear() &&
    quiet.month === today.getMonth() &&
    quiet.date === today.getDate()
  );
}

/** In a rich text. */
function pictureOf(itemId: number): string {
  return `<img src='${sysData.sysItem.getItemCfg(itemId)?.icon}'/>`;
}

/** To be asked before an ad: nobody shall watch one for nothing. Tells the player when there are no more today. */
export function isAdLeft(type: DrawType): boolean {
  const isLeft = adsOf(type).left > 0;
  if (!isLeft) viewManage.showTips('今日广告次数已用完');
  return isLeft;
}

/** For an ad that has been watched, or that the player need not watch. */
export async function drawForAd(type: DrawType, drawn: Drawn): Promise<void> {
  await request(type, 0, 0, 1, drawn);
}

/** Cards of the best qualities get a view of their own. */
function celebrateBest(type: DrawType, rewards: readonly ItemChange[], pause: number): Promise<void> {
  const qualities = sysData.sysShop.geExtractShow(type);
  const qualityOf = (itemId: number) => sysData.sysItem.qualityOf(itemId);
  const special = rewards.map(({ itemId = 0 }) => itemId).filter(id => qualities.includes(qualityOf(id)));
  return celebrate(special, pause);
}
