/*
 * Describes the side buttons by number: what a press opens, how long the button has left, and for
 * one of them a dot. The time functions do more than read. They also take offers that have run out
 * from the player's state and tell the open views by events, so asking for the time is what clears
 * them away. Infinity stands for an offer that stays without an end, and 0 for nothing to show.
 */
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import type { SideButton } from '#state/slots/side-buttons';
import { sysData } from '#state/sys-data';
import { roleData } from '#ui/home/role-data';
import { viewManage } from '#ui/views/view-manage';
import { ALL_CLAIMED, FIRST_LARGE } from './entrances';
import { checkFirstRechargeRed } from './first-charge/claims';
import { timeLeftOf } from './offers';

/**
 * Returns the handler instead of opening at once, so one function serves both charges. The record
 * is looked up at the press, as it may have been deleted since the button was drawn.
 */
export const openCharge = (isAdvanced: boolean) => () => {
  const { shouchong, shouchongex } = roleData();
  if (playerData.isReview || !(isAdvanced ? shouchongex : shouchong)) return;
  viewManage.shortLoad(DRD.viewObject.activityFirstCharge, view => {
    void view.show();
    if (isAdvanced) view.refreshShouChongEx();
    else view.refreshShouChong();
  });
};

function showPack(idx: number): void {
  // The index is -1 when the list is empty or findLastIndex finds no pack of the wanted size.
  if (idx < 0) return;
  viewManage.open(DRD.viewObject.activityGiftPack, view => {
    view.idx = idx;
  });
}

/** The newest of them shows. */
export const openPacks = (areLarge: boolean) => () =>
  showPack(playerData.xianshi.findLastIndex(([giftId = 0]) => giftId >= FIRST_LARGE === areLarge));

function updateShouChongTime(): number {
  const { shouchong } = roleData();
  if (!shouchong || shouchong.length >= ALL_CLAIMED) return 0;
  // This must come before the time is looked at: a charge that is paid stays until its days are
  // claimed, and would otherwise be deleted below once its time had passed.
  if (shouchong[2] === 1) return Number.POSITIVE_INFINITY;
  const left = timeLeftOf(shouchong) ?? 0;
  if (left <= 0) delete roleData().shouchong;
  return left;
}

function updateShouChongExTime(): number {
  const left = timeLeftOf(roleData().shouchongex ?? []) ?? 0;
  if (left <= 0) delete roleData().shouchongex;
  return left;
}

/** Until the first of the packs goes. */
function updateXianshiTime(): number {
  const lefts = playerData.xianshi.map((offer: readonly number[] | null) => {
    if (offer) return timeLeftOf(offer) ?? Number.POSITIVE_INFINITY;
    CCError('homeView updateXianshiTime:playerData.xianshi:', playerData.xianshi);
    return Number.POSITIVE_INFINITY;
  });
  // Goes from the back so that a removal does not shift those still to be checked. With lefts of
  // [50, 0, -3], index 2 goes first and then 1.
  for (let index = lefts.length - 1; index >= 0; index--) {
    if (lefts[index]! > 0) continue;
    // One at a time: the number tells where it stood among those that were left.
    playerData.xianshi = playerData.xianshi.filter((_, i) => i !== index);
    overallEventTarget.emit('ActivityGiftPackViewRefresh', index);
    if (playerData.xianshi.length === 0) overallEventTarget.emit('ActivityGiftPackViewClose');
  }
  // The times in lefts still include the packs just removed, hence the filter. An empty list needs
  // its own 0, because Math.min of nothing is Infinity.
  return playerData.xianshi.length > 0 ? Math.min(...lefts.filter(left => left > 0)) : 0;
}

function updateZhiGouTime(): number {
  // An offer without a known time counts as over here, while among the packs above it counts as
  // endless.
  const running = playerData.zhigou.filter(offer => (timeLeftOf(offer) ?? 0) > 0);
  if (running.length < playerData.zhigou.length) {
    // Set before the event, so that listeners find the new list, and only when something has
    // ended.
    playerData.zhigou = running;
    overallEventTarget.emit('ActivityZhiGouRefresh');
  }
  const isOpen = sysData.sysFuncOpen.IsOpenFunction(Functions.DIRECT_GIFTS);
  return isOpen && running.length > 0 ? Number.POSITIVE_INFINITY : 0;
}

/** Nothing is sold while the host reviews the game. */
const unlessReviewed = (timeLeft: () => number) => () => (playerData.isReview ? 0 : timeLeft());

export const sideButtons: Readonly<Record<number, SideButton>> = {
  24: {
    press: openCharge(false),
    timeLeft: unlessReviewed(updateShouChongTime),
    dot: checkFirstRechargeRed,
  },
  25: {
    press: () => showPack(playerData.xianshi.length - 1),
    timeLeft: unlessReviewed(updateXianshiTime),
  },
  30: { press: openCharge(true), timeLeft: unlessReviewed(updateShouChongExTime) },
  32: {
    press: () => sysData.sysFuncOpen.goHome(Functions.DIRECT_GIFTS),
    timeLeft: unlessReviewed(updateZhiGouTime),
  },
};
