/*
 * Writes news of offers and purchases into the shared role and player data and then tells the
 * views and the dot. The data goes in before the events, because listeners read it back from
 * there. `takeOffers` replaces the records and lists by what was sent, whereas `takeGift` changes
 * only what the bought gift concerns. A new first charge may also open its view by way of the
 * greetings.
 */
import { resources } from '#engine/bundles';
import type { PushOf } from '#messages/pushes';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { BuyShareType } from '#state/public-def/chat';
import { GiftType, SHOUCHONGDISCOUNTID, SHOUCHONGID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import type { PaidGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { decoded, getSecond } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { roleData } from '#ui/home/role-data';
import { viewManage } from '#ui/views/view-manage';
import type { ActivityFirstCharge } from './first-charge/activity-first-charge';
import { giftOf } from './offers';

const charges: readonly number[] = [
  GiftType.firstCharge,
  GiftType.discountedFirstCharge,
  GiftType.advancedFirstCharge,
];

const isFirstCharge = (giftId: number) => giftId === SHOUCHONGID || giftId === SHOUCHONGDISCOUNTID;

function tellOffers(): void {
  for (const event of [
    'ActivityShouChongRefresh',
    'ActivityGiftPackRefresh',
    'ActivityZhiGouRefresh',
  ] as const)
    overallEventTarget.emit(event);
  overallEventTarget.emit('HomeEnterUpdate');
  tellRed(RedPointType.shouchong);
}

/** An offer has begun. That of a first charge shows by itself, as soon as nothing else does. */
export function takeOffers(offers: PushOf<'onGiftOffers'>): void {
  // An empty list and a missing one both mean no offer. The key is then deleted, so that
  // `showOffer` and the view can simply test for its presence.
  const { shouchong = [], shouchongex = [], xianshi, zhigou, fresh = 0 } = offers;
  const role = roleData();
  if (shouchong.length > 0) role.shouchong = shouchong;
  else delete role.shouchong;
  if (shouchongex.length > 0) role.shouchongex = shouchongex;
  else delete role.shouchongex;
  playerData.xianshi = decoded(xianshi, []);
  playerData.zhigou = decoded(zhigou, []);
  tellOffers();
  // `fresh` is the id of the gift to show; 0 means that there is none.
  if (fresh) greetings.add(Greeting.charge, () => showOffer(fresh));
}

function showOffer(giftId: number): void {
  const isFirst = isFirstCharge(giftId);
  // The greeting may run some time after it was added, so the record is looked up again: an offer
  // that is gone by then opens nothing.
  const isThere = isFirst ? roleData().shouchong : roleData().shouchongex;
  const path = DRD.viewObject.activityFirstCharge;
  if (playerData.isReview || !isThere || !resources.has('prefab', path)) return;
  const open = (view: ActivityFirstCharge) => {
    // Makes `close` ignore the first two seconds. The refresh below has to fit the kind of gift,
    // because it picks the record that the view reads.
    view.isDelayClosed = true;
    void view.show();
    if (isFirst) view.refreshShouChong();
    else view.refreshShouChongEx();
  };
  viewManage.shortLoad(path, open, false);
}

/** The player has bought a gift, perhaps before the game was last closed. */
export function takeGift({ typeId }: PaidGoods): void {
  // A first charge already marked as bought is left alone, so a second message about it does not
  // reset its time and claimed days.
  const role = roleData();
  const { shouchong = [], shouchongex = [] } = role;
  const type = giftOf(typeId)?.type ?? 0;
  const isOther = ([giftId]: readonly number[]) => giftId !== typeId;
  if (shouchongex[0] === typeId) delete role.shouchongex;
  // The rewards of the first day come with the purchase. The offer itself may have run out meanwhile.
  if ((shouchong[0] === typeId || isFirstCharge(typeId)) && shouchong[2] !== 1)
    role.shouchong = [typeId, getSecond(), 1, 1];
  // Entries are matched by gift id alone, whatever their start.
  playerData.xianshi = playerData.xianshi.filter(isOther);
  playerData.zhigou = playerData.zhigou.filter(isOther);
  tellOffers();
  // Packs and other gifts end here; only the charge types go on to the chat message and the
  // attributes.
  if (!charges.includes(type)) return;
  sysData.sysChat.sendBuyMsg({ type: BuyShareType.FIRST_RECHAGE, id: typeId });
  void playerData.flushForeverAttr();
}
