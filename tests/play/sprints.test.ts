/*
 * Plays through activities against the test server: a sprint with tasks, gifts and ranking, the
 * exchange shop that goes with it, and first gifts shared by all players. Progress is raised on
 * the server's player, then a reload lets the client learn of it, and the tests wait until
 * playerData holds the activity. After that, taps and direct gameApi requests are mixed, and
 * results are read on both sides. The pauses between steps are needed because answers arrive only
 * as the play goes on.
 */
import { expect, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { instantiate, type Prefab } from '#engine/prefab';
import { SecondEnterItem } from '#features/activities/screen/second-enter-item';
import { ActivityChongbanShop1 } from '#features/exchange-shop/exchange-shop';
import { contextOf } from '#server/context';
import { tellSpent } from '#server/items';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType } from '#state/public-def/shops';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { UNMET } from '#state/testing/stage';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';

const { ItemChongbanId, ItemIdExtractSkill, ItemIdGold } = ItemIdStatic;
const SPRINT = 400_001;
const SAIL = 1_100_001;
const REWARD = 'connector.gActivityHandler.onGetReward';

const loaded = async (path: string) => (await resources.load('prefab', path)) as Prefab;

const held = ({ player }: Play, itemId: number) => player.items[itemId] ?? 0;

/** Sprints are open to whoever has passed the tenth stage. */
async function startSprints(): Promise<Play> {
  const play = await startPlay({ errors: /rechargeCreate/ });
  // These changes are made straight on the server's player, so they must come before the reload,
  // through which the client gets them.
  contextOf(play.player).reach(TaskConditionType.value_stagePass, 10_010);
  play.unlock(Functions.RANK_SPRINT_SHOP);
  play.player.items[ItemIdExtractSkill] = 100;
  await play.reload();
  await play.until(() => playerData.activityData.activityMap.has(SPRINT), 'the sprint runs');
  await play.run(0.5);
  return play;
}

test('tickets that are used up count in the sprint, whose tasks are claimed once though the answer is lost', async () => {
  const play = await startSprints();
  const { activityListView } = playerData.activityData;
  const button = activityListView!.entries.find(({ name }) => name === 'activity_list_-1')!;
  expect(play.text(button)).toContain('冲榜活动');
  // Fifteen draws with autoBuy off are paid from the 100 tickets in stock, which fills the task to
  // 15/15.
  await play.wait(gameApi.ask('connector.shopHandler.extract', { type: 1, times: 15, autoBuy: 0, isAd: 0 }));
  await play.run(0.5);
  // Among so many it may be folded away.
  button.getComponent(SecondEnterItem)!.onclickButton();
  await play.until(() => !!play.find('技能冲榜'), 'the sprint is on the list');
  await play.tap('技能冲榜');
  await play.until(() => !!play.find('activityRankPromoteView'), 'its page shows');
  await play.run(0.5);
  expect(play.text('activityRankPromoteView')).toContain('15/15');
  await play.tap('领取');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  // The first claim goes through undisturbed; the fault is planned only now, so it hits the
  // second. The server does the work but the answer is cut, and the button has to vanish all the
  // same.
  play.server.faults.plan(REWARD, 'cut');
  await play.tap('领取');
  await play.until(() => !play.find('领取'), 'all is claimed');
  expect(held(play, ItemChongbanId)).toBe(20);
  expect(playerData.actAlchemyData[SPRINT]).toEqual(play.player.activities[SPRINT]!.record);
  expectAgreement(play);
  // Neither twice, nor what is not reached.
  for (const task of [100_511, 100_512, 100_510, 100_521, 7])
    expect(await play.wait(gameApi.activityApi.requestActivityGetReward(SPRINT, 1, task))).toBeUndefined();
});

test('gifts of a sprint are sold as often as they may, and its first places win by mail', async () => {
  const play = await startSprints();
  const gift = sysData.sysActRankPromote.getRankPromoteGift(1005)![0]!;
  const buy = () => playerData.shop.shopBuyByValue(gift.id, rechargeType.activityRank, gift.price);
  const bought = () => playerData.actRankPromote.getActMsgVo(SPRINT)?.giftTimes[gift.id];
  buy();
  await play.until(() => bought() === 1, 'it is bought');
  // The second purchase must come to nothing. There is no change to wait for, so time is simply
  // let pass: 48 items are the yield of one gift, and two would make 96.
  buy();
  await play.run(5);
  expect([bought(), held(play, ItemChongbanId)]).toEqual([1, 48]);

  tellSpent(play.player, ItemIdExtractSkill, 200);
  const { endTime } = playerData.activityData.activityMap.get(SPRINT)!;
  // The times are in seconds and the clock takes milliseconds. With 50 seconds left it moves by
  // 51,000, one second past the end.
  play.clock.advance((endTime - play.server.now + 1) * 1000);
  await play.run(1);
  expect(play.player.mails?.map(({ cfg_id }) => cfg_id)).toContain(44_001);
});

test('who has done less than even the last place asks for has no place', async () => {
  const play = await startSprints();
  tellSpent(play.player, ItemIdExtractSkill, 1);
  const asked = { activityId: SPRINT, startPos: 0, endPos: 9 };
  const reply = await play.wait(gameApi.ask('area.areaHandler.activityRankGet', asked));
  // The first value shows that the request was answered at all. Without it, a refused one would
  // also give an undefined selfRank and pass.
  expect([reply !== undefined, reply?.selfRank]).toEqual([true, undefined]);
});

test('an exchange shop follows each purchase, and says what is sold out', async () => {
  const play = await startSprints();
  await play.give(ItemChongbanId, 500);
  await play.give(1046, 20);
  sysData.sysFuncOpen.goHome(Functions.RANK_SPRINT_SHOP);
  const shop = 'activityChongbanShopView';
  await play.until(() => !!play.find(shop), 'it opens');
  await play.run(0.3);
  expect(play.text(shop)).not.toContain('宠物大礼');
  // The dialog starts at one, so add is tapped one time less than the number wanted, and the buy
  // button bears the total: two pieces at a price of 30 would take one tap on add and then one on
  // 60.
  const buy = async (price: number, times: number) => {
    await play.tap(`${shop}/${price}`);
    await play.until(() => play.views().includes('common_AddShop'), 'the number is asked');
    for (let i = 1; i < times; i++) await play.tap('common_AddShop/add');
    await play.tap(`common_AddShop/${price * times}`);
    await play.until(() => play.views().includes('rewardView'), 'the goods show');
    await play.tap('rewardView/确定');
    await play.run(0.3);
  };
  await buy(3, 1);
  expect(play.text(shop)).toContain('宠物大礼');
  await buy(30, 1);
  expect(play.text(shop)).toContain('每日限购：1/10');
  // One is bought and nine more make the ten of the daily limit. The event goes out after the
  // count has changed, so that what listens to it finds the new number.
  playerData.shop.onShopBuyAll(14_003, 9);
  overallEventTarget.emit('PraticeGoldChange');
  await play.run(0.1);
  await play.tap(`${shop}/已售罄`);
  expect(play.find('加速券购买次数已达到上限')).toBeDefined();

  // As a part of another page it keeps back what the player has not got to.
  const panel = instantiate(await play.wait(loaded('view/activity/exchange_shop/panel')));
  // The type is set while the panel is still outside the scene, so it is there when the component
  // starts.
  panel.getComponent(ActivityChongbanShop1)!.shopType = _ShopType.SPRINT;
  const rows = sysData.sysShop.findByTypeShopRef(_ShopType.SPRINT);
  // One row is replaced by a copy with a condition that is not met, which leaves the table itself
  // as it was.
  const closed = rows.map(row => (row.id === 14_004 ? { ...row, limitation: [UNMET] } : row));
  vi.spyOn(sysData.sysShop, 'findByTypeShopRef').mockReturnValue(closed);
  play.find(shop)!.addChild(panel);
  await play.run(0.1);
  expect([play.text(panel).includes('加速券'), play.text(panel).includes('圣光石')]).toEqual([true, false]);
});

test('places of the first gifts are shared by all, and each player gets a gift once', async () => {
  const play = await startPlay();
  const { player } = play;
  const reach = contextOf(player).reach;
  reach(TaskConditionType.value_stagePass, 10_030);
  await play.reload();
  await play.until(() => playerData.actSailData.endTime > 0, 'it runs');
  await play.run(1);
  const bob = new Friend(play, 'bob');
  contextOf(bob.player).reach(TaskConditionType.value_stagePass, 10_030);
  const take = (index: number) => ({ actId: SAIL, requestContent: JSON.stringify({ index }) });
  // Bob takes the gift as another player, and the count has to reach this client without its
  // player doing anything.
  bob.ask('connector.gActivityHandler.onActivityOption', take(11));
  await play.run(0.2);
  expect(playerData.actSailData.areadyGetDic[11]).toBe(1);

  await play.tap('启航馈赠');
  await play.until(() => !!play.find('activitySailView'), 'the page shows');
  await play.tap('限量好礼');
  await play.run(0.3);
  // The angle brackets tie the number to its ends, so 199 would not pass for 99. One place went to
  // bob, and the player's own claim brings it down to 98.
  expect(play.text('activitySailView')).toContain('>99<');
  const before = held(play, ItemIdGold);
  await play.tap('activitySailView/领取');
  await play.run(0.3);
  expect([held(play, ItemIdGold) - before, playerData.actSailData.rewardRecord]).toEqual([188, [11]]);
  expect(play.text('activitySailView')).toContain('>98<');
  for (const index of [11, 14, 99])
    expect(
      await play.wait(gameApi.activityApi.requestActivityOption(SAIL, JSON.stringify({ index }))),
    ).toBeUndefined();
  expectAgreement(play);
});
