/*
 * Carries out relic draws for tickets, advertisements or points, and leads from the reply to the
 * screens. A request checks what the player has, asks the server, stores points and items in
 * playerData, announces the draw and gives back a Drawn. The caller hands that to presentDraw,
 * which opens either the effect or the result view; the effect later opens the result itself
 * through showGainReliqueView. A draw count and the choice to skip the effect are kept in local
 * storage, and the count unlocks the choice.
 */
import { HUNDRED } from '#features/summon/draw';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage, showPropSourceView } from '#state/utils';
import { quickBuy } from '#ui/common/quantity/quick-buy';
import type { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { watchVideo } from '#ui/widgets/video';
import { hasScoreCard } from '../relique-data';
import { DrawKind } from '../rows';

/** What a result screen offers next: more draws, or more draws for points. */
export const ResultKind = { draw: 1, score: 2 } as const;
export type ResultKind = (typeof ResultKind)[keyof typeof ResultKind];

/**
 * Passed unchanged from the request through the effect to the result view, where kind decides
 * which buttons appear.
 */
export interface Drawn {
  rewards: readonly ItemChange[];
  kind: ResultKind;
  /** Points that the draw has earned. */
  gained: number;
}

/**
 * How many draws a request adds to the stored count, which switchSkip compares with DRAWS_TO_SKIP.
 */
const sizes = { [DrawKind.one]: 1, [DrawKind.five]: 5, [DrawKind.ad]: 1, [DrawKind.hundred]: HUNDRED };

const AD = 901;
const NEEDS_CARD = 210_001;
const BUY_TICKETS = 110_002;

/** With so many tickets the draw of five becomes one of a hundred. */
export function drawsHundred(): boolean {
  // Takes just the item from the cost and compares its amount with the number of draws, as one
  // ticket pays for one draw. Without a cost the answer is false.
  const cost = sysData.sysRelique.getDrawCost(DrawKind.five);
  return !!cost && playerData.bag.getAmount(cost[0]) >= HUNDRED;
}

/** Where the table names no price, the button shows none. */
export function showDrawCosts(one: Price, five: Price): void {
  const { sysRelique } = sysData;
  const [forOne, forFive] = [sysRelique.getDrawCost(DrawKind.one), sysRelique.getDrawCost(DrawKind.five)];
  one.showKnown(forOne);
  five.showKnown(forFive);
}

/** The tickets that the player lacks for a draw of five. */
export function missingTickets(): [itemId: number, count: number] {
  // With 3 tickets of 5 this gives 2, and with 8 it gives 0. An unknown cost counts as nothing
  // needed, so nothing is missing.
  const [itemId, needed] = sysData.sysRelique.getDrawCost(DrawKind.five) ?? [0, 0];
  return [itemId, Math.max(0, needed - playerData.bag.getAmount(itemId))];
}

/** Each of them costs the same, however many he has bought. */
export function onBuyRelique(itemId: number, count: number): void {
  const { bag, shop } = playerData;
  const row = sysData.sysShop.findByIdItemPrice(itemId);
  // A count of 0, which missingTickets gives when nothing is lacking, ends here without a message.
  if (!row?.price[0] || count <= 0) return;
  // Two tickets at 20 cost 40; the first entry of the price list stands for the rest.
  const cost = row.price[0][1] * count;
  // The quota is checked with the new purchase included: after 18 of 20, buying 2 passes and
  // buying 3 does not.
  if (shop.getByitemLimit(itemId) + count > row.quotaNumber) viewManage.showTips('今日购买次数已达上限');
  else if (bag.getAmount(ItemIdStatic.ItemIdGold) < cost) viewManage.showTips('勾玉不足');
  else confirmByTips(BUY_TICKETS, () => void quickBuy(itemId, count), { values: [cost, count] });
}

/** Draws, and stores what it brings. Nothing when the player cannot pay, or the server refuses. */
export async function requestGetRelique(kind: DrawKind): Promise<Drawn | undefined> {
  const { reliqueData, bag, cycle } = playerData;
  // A kind without a cost needs an amount of 0, so the check below lets it through.
  const [itemId, amount] = sysData.sysRelique.getDrawCost(kind) ?? [0, 0];
  if (playerData.bag.getAmount(itemId) < amount) {
    showPropSourceView(itemId);
    return undefined;
  }
  const reply = await gameApi.reliqueApi.getRelique(kind);
  // Nothing has been stored yet, so a refusal leaves bag, points and counts as they were.
  if (!reply) return undefined;
  const { rewards = [], consumeItems = [], minCount = 0, score = 0 } = reply;
  void bag.resultData(consumeItems);
  // Must come before the new score is stored, since it needs the old one: from 12 to 17 points
  // gives 5.
  const gained = score - reliqueData.score;
  Object.assign(reliqueData, { minCount, score });
  void bag.resultData(rewards);
  // Counts single draws and not requests, so a draw of five adds 5. Draws for points are left out.
  const drawn = Number(getLocalStorage(COUNT_KEY)) + sizes[kind];
  setLocalStorage(COUNT_KEY, String(drawn));
  // The advertisement is counted after the server has replied, so a refused draw does not use one
  // up.
  if (kind === DrawKind.ad) {
    const { Day0_relique_ad: ads } = CycleOperType;
    cycle.countUp(ads);
  }
  tellOfDraw();
  return { rewards, kind: ResultKind.draw, gained };
}

/**
 * Exchanges points for relics. The card is checked before the points, so a player without it is
 * asked about the card first.
 */
export async function onRequestScoreRelique(): Promise<Drawn | undefined> {
  const { reliqueData, bag } = playerData;
  if (!hasScoreCard()) {
    // Closes the result view, if it is open, before leaving for the card.
    confirmByTips(NEEDS_CARD, () => {
      viewManage.getViewByName<ViewToClose>('ReliqueGainView')?.close();
      sysData.sysFuncOpen.goHome(Functions.LIFE_CARD);
    });
    return undefined;
  }
  if (reliqueData.score < sysData.sysRelique.reliqueCfgRef.expend) {
    viewManage.showTips('积分不足');
    return undefined;
  }
  const reply = await gameApi.reliqueApi.scoreGet();
  if (!reply) return undefined;
  const { rewards = [], score = 0 } = reply;
  // Spending turns this negative: from 75 to 15 points gives -60, and the result view shows its
  // points line just above zero.
  const gained = score - reliqueData.score;
  reliqueData.score = score;
  void bag.resultData(rewards);
  tellOfDraw();
  return { rewards, kind: ResultKind.score, gained };
}

/**
 * The one method needed of the result view. That view's module imports this one, so importing its
 * class here would make a circle.
 */
interface ViewToClose {
  close(): void;
}

/**
 * Comes after the new points are stored, so that listeners read them and not the old ones.
 */
function tellOfDraw(): void {
  void audioManage.playOneShot('sound/sound_10');
  overallEventTarget.emit('GetReliqueSuceess');
  overallEventTarget.emit('ReliqueAllGroupInfo');
}

/** `draw` follows once the advertisement has been watched. */
export function watchAd(draw: () => unknown): void {
  if (playerData.reliqueData.adsLeft === 0) {
    viewManage.showTips('今日看广告次数已用完');
    return;
  }
  // The result of draw is passed on to watchVideo, and a video not watched to the end draws
  // nothing.
  watchVideo(AD, () => {
    viewManage.showTips('广告观看完成');
    return draw();
  });
}

// Players who have drawn often may do without the effect

const SKIP_KEY = '_temp_jump_relique_effect';
/**
 * requestGetRelique uses this key further up, which works because it runs after the module has
 * loaded.
 */
const COUNT_KEY = '_temp_draw_relique_count_';
const DRAWS_TO_SKIP = 20;

/**
 * Until something is stored, the effect plays.
 */
export const skipsEffect = (): boolean => getLocalStorage(SKIP_KEY) === '1';

/** Gives what is set afterwards. */
export function switchSkip(): boolean {
  const skips = skipsEffect();
  // The limit holds for switching on; switching off is possible at any count. Four draws of five
  // are enough.
  if (!skips && Number(getLocalStorage(COUNT_KEY)) < DRAWS_TO_SKIP) {
    viewManage.showTips('抽奖20次后可勾选');
    return false;
  }
  setLocalStorage(SKIP_KEY, skips ? '0' : '1');
  overallEventTarget.emit('JumpGetReliqueEffect');
  return !skips;
}

/** The result, and above it the precious relics. */
export function showGainReliqueView({ rewards, kind, gained }: Drawn): void {
  // An empty reward list opens no view at all.
  if (rewards.length === 0) return;
  viewManage.shortLoad(DRD.viewObject.reliqueGainView, view => {
    view.show();
    view.updateInfo(rewards, kind, gained);
    playerData.reliqueData.showBigReliqueView(rewards);
  });
}

/** The effect first, unless the player skips it. */
export function presentDraw(drawn: Drawn): void {
  // The skipped way must open the result itself, because the effect view would otherwise do so at
  // its end.
  if (skipsEffect()) {
    showGainReliqueView(drawn);
    return;
  }
  viewManage.shortLoad(DRD.viewObject.reliqueLuckDrawEffect, view => {
    view.show();
    view.setData(drawn.rewards, drawn.kind, drawn.gained);
  });
}
