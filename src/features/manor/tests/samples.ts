/*
 * Fills the views of the manor with made-up data, so that they can be opened without a server.
 * `prepare` sets up the bag, the card and the answers of the api. Each entry at the end belongs to
 * one view and calls it before handing over what that view needs. All times are counted from the
 * present second, so countdowns are running whenever a sample is opened.
 */
import { answering, beGreat, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { BuildView } from '#features/manor/buildings/build-view';
import type { GroundInfoView } from '#features/manor/field/ground-info-view';
import type { ManureView } from '#features/manor/goods/manure-view';
import type { ManorView } from '#features/manor/screen/manor-view';
import type { RepellAgainView } from '#features/manor/thieves/repell-again-view';
import type { ManorFriendView } from '#features/manor/visits/manor-friend-view';
import type { VisitorManorView } from '#features/manor/visits/visitor-manor-view';
import type { ManorInfo, ManorThief } from '#messages/records/manor';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { HomeManorItem } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { getSecond } from '#state/utils';

const { Item_seed_1, Item_seed_2, Item_seed_3, Item_manure_1, Item_manure_2 } = HomeManorItem;
const { Item_reap_1, Item_reap_2, Item_build } = HomeManorItem;

const thief = (endsIn: number): ManorThief => ({
  id: 24_011,
  name: '追风少年',
  lv: 42,
  fight: 1_234_567,
  head: '3',
  roleType: 11,
  num: 12,
  type: 3,
  endtime: getSecond() + endsIn,
});

/** One plot in each state. */
const manor = (): ManorInfo => {
  // Taken once, so that all times of a record agree with each other. A time in the past means that
  // it is up: plot 1 ended 10 seconds ago, plot 2 has 765 seconds left, and plot 3 is ripe with a
  // thief on it for 48 more.
  const now = getSecond();
  return {
    lv: 12,
    exp: 320,
    flushtime: now - 3000,
    reaptime: now - 60,
    endtime: now + 272,
    uid: 24_011,
    cell: [
      { id: 1, type: 1, num: 120, newOut: { [Item_reap_2]: 16 }, time: now - 10 },
      { id: 2, type: 2, num: 30, newOut: { [Item_reap_2]: 6 }, time: now + 765 },
      {
        id: 3,
        type: 2,
        num: 24,
        newOut: { [Item_reap_2]: 6 },
        time: now - 10,
        reapcount: 1,
        reapuid: 24_011,
        reapendtime: now + 48,
        roleType: 11,
      },
      { id: 4, type: 3, num: 90, newOut: { [Item_reap_2]: 16 }, time: now + 9000 },
      { id: 5, type: 1, num: 10, time: now + 600 },
      { id: 6, type: 0 },
    ],
    builds: [
      { id: 1, lv: 5, time: 0 },
      { id: 2, lv: 4, time: now + 8115 },
      { id: 3, lv: 20, time: 0 },
    ],
    runList: [thief(599), thief(1700)],
  };
};

function prepare(): void {
  beGreat();
  own({ [Item_seed_1]: 12, [Item_seed_2]: 6, [Item_seed_3]: 2, [Item_manure_1]: 1234, [Item_manure_2]: 3 });
  own({ [Item_reap_1]: 123_456, [Item_reap_2]: 960, [Item_build]: 36 });
  playerData.activityRechargeData.cardList = [
    { cardId: PRIVILEGE_CARD_ID.MANOR_CARD, effect: 1, buyTime: getSecond() },
  ];
  // Each answer gets a record of its own, so a change to one does not show in the other.
  gameApi.homeManorApi.onManorInfo = answering(manor()) as never;
  gameApi.homeManorApi.onOtherManorInfo = answering(manor()) as never;
  // Five entries, from 4,000 to 20,000 seconds ago. Events 3 to 5 carry `dtMill`; for 1 and 2 it
  // is `undefined`, which `JSON.stringify` leaves out.
  const log = [1, 2, 3, 4, 5].map(event =>
    JSON.stringify({
      event,
      name: '雷霆老王',
      num: 12,
      time: getSecond() - 4000 * event,
      // Who steals meets nobody.
      dtMill: event > 2 ? event : undefined,
    }),
  );
  gameApi.homeManorApi.getManorRecord = answering({ record: log }) as never;
  // The role types come out as 1, 11 and 21, and `ripe` as 0, 1 and 2, so the list shows a friend
  // with nothing ripe as well.
  const friends = ['追风少年', '青柠', '雷霆老王'].map((name, i) => ({
    id: 24_001 + i,
    name,
    level: 40,
    role_type: 1 + 10 * i,
    fightScore: '1234567',
    manorLv: 8,
    ripe: i,
  }));
  gameApi.homeManorApi.getFriendManorList = answering({ list: friends }) as never;
}

/** Over the manor that it belongs to. */
const owner = (isVisitor = false) =>
  ({ s_manorData: manor(), isVisitor, flushManorView: async () => true }) as never;

/**
 * Keys are the paths of the views. The data has to be there before `init`, so `prepare` comes
 * first in each function.
 */
export default {
  'view/home/park/manor/manor_view': (_view: ManorView) => prepare(),
  'view/home/park/manor/visitor_manor_view': (view: VisitorManorView) => {
    prepare();
    view.init(24_011, { manorShopTips: [] } as never, '追风少年');
  },
  'view/home/park/manor/plant_view': prepare,
  'view/home/park/manor/manure_view': (view: ManureView) => {
    prepare();
    // Plot 2, which is still growing. The record is built anew with each call, so the cell has 765
    // seconds left whenever it is asked for.
    view.groundItem = { getManorCell: () => manor().cell![1] } as never;
  },
  'view/home/park/manor/ground_info_view': (view: GroundInfoView) => {
    prepare();
    view.init(owner(), { getManorCell: () => manor().cell![1] } as never);
  },
  'view/home/park/manor/build_view': (view: BuildView) => {
    prepare();
    view.init(owner(), 1);
  },
  'view/home/park/manor/repell_again_view': (view: RepellAgainView) => {
    prepare();
    view.init(owner(), thief(400));
  },
  'view/home/park/manor/manor_log_view': prepare,
  'view/home/park/manor/manor_friend_view': (view: ManorFriendView) => {
    prepare();
    void view.init(null as never);
  },
  'view/home/park/manor/shop/manor_shop_view': prepare,
} satisfies Samples;
