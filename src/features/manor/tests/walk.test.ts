/*
 * Plays the manor through its views against a server in the same process, from sowing and building
 * to thieves, visits and the shop. Each test sets up the player on the server with `start`, taps
 * by the texts on the screen, and moves the clock forward instead of waiting for crops and works.
 * Some answers are cut on purpose, to see that the client still arrives at what the server holds.
 * `expectAgreement` compares both sides after the steps that matter, and the order of the steps
 * counts, because later numbers build on earlier ones.
 */
import { expect, test, vi } from 'vitest';
import { contextOf } from '#server/context';
import { guildOf } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { HomeManorItem, ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { CommonShopItem } from '#ui/common/shop/common-shop-item';
import { viewManage } from '#ui/views/view-manage';
import { BuildView } from '../buildings/build-view';
import { GroundInfoView } from '../field/ground-info-view';
import { GroundState } from '../manor';
import { ManorView } from '../screen/manor-view';
import { RepellAgainView } from '../thieves/repell-again-view';
import { VisitorManorView } from '../visits/visitor-manor-view';

const { Item_seed_1, Item_seed_2, Item_seed_3, Item_manure_1, Item_build, Item_reap_1, Item_reap_2 } =
  HomeManorItem;

/**
 * Items and level are written to the server's player before the reload, so that the client gets
 * them as it starts. Without `level` the player keeps the one that he has. `errors` is handed on
 * to `startPlay`.
 */
async function start(items: Record<number, number> = {}, errors?: RegExp, level?: number) {
  const play = await startPlay({ errors });
  const { player } = play;
  for (const id of [Functions.HOME_PARK, Functions.MANOR]) play.unlock(id);
  Object.assign(player.items, items);
  player.info.level = level ?? player.info.level;
  await play.reload();
  // Looked up with each call, because the manor is closed and opened again within a test and a
  // component kept from before would be the old one.
  const view = () => play.find('manor_view')!.getComponent(ManorView)!;
  const ground = (plot: number) => view().field.grounds[plot - 1]!;
  const enter = async () => {
    await play.tap('家园', 1);
    await play.tap('park_view/庄园', 1);
    // The view can be open before its answer has come, and the grounds say nothing useful until
    // the record is there.
    await play.until(() => playerData.manorData.record !== undefined, 'the manor is there');
    await play.run(0.3);
  };
  return { play, enter, view, ground };
}

// Plot 1 is ripened with manure and sown again during its harvest; plot 2 ripens by the clock and
// loses the answer to its reaping.
test('from seed to harvest, also when its answer is lost', async () => {
  const { play, enter, ground, view } = await start({ [Item_seed_1]: 5, [Item_manure_1]: 9 });
  await enter();
  await play.tap(ground(4), 0.3);
  // Plot 4 is not open to this player, and a tap leaves it so.
  expect(ground(4).isLocked).toBe(true);
  for (const plot of [1, 2]) {
    await play.tap(ground(plot), 0.5);
    await play.tap('plant_view/播种', 1);
    expect(ground(plot).state).toBe(GroundState.growing);
  }
  await play.tap(ground(1), 0.5);
  await play.tap('ground_info_view/施肥', 0.5);
  await play.tap('manure_view/最大', 0.2);
  await play.tap('manure_view/施肥', 3);
  // The largest amount is what the crop can use, not what the bag holds: 3 of the 9 are spent, 6
  // stay.
  expect([ground(1).state, play.player.items[Item_manure_1]]).toEqual([GroundState.mature, 6]);
  expectAgreement(play);

  // What is sown while the harvest is still being brought in stays.
  const level = view().field.expLabel;
  const before = level.text;
  await play.tap(ground(1), 0.5);
  expect([ground(1).state, playerData.bag.getAmount(Item_reap_1)]).toEqual([GroundState.reaping, 10]);
  // The produce is in the bag at once, while the experience on the label waits until the harvest
  // has been shown.
  expect(level.text).toBe(before);
  await play.wait(playerData.manorData.seed(1, Item_seed_1));
  await play.run(3);
  // The end of the harvest raises the label but must not clear the plot, on which a new crop
  // stands by now.
  expect([ground(1).state, level.text === before]).toEqual([GroundState.growing, false]);
  expectAgreement(play);

  play.clock.advance(1800 * 1000);
  await play.run(3);
  // The server reaps, but its answer never arrives. The client has to find out by itself that the
  // plot is free.
  play.server.faults.plan('area.homeManorHandler.onReap', 'cut');
  await play.tap(ground(2), 1);
  await play.until(() => ground(2).state === GroundState.ready, 'the plot is free all the same', 40);
  // Compared with the server's own count, so that produce neither gets lost nor is added twice.
  expect(playerData.bag.getAmount(Item_reap_1)).toBe(play.player.items[Item_reap_1]);
  expectAgreement(play);

  // The manure that comes by itself, too.
  const { timeUpdateItem } = view();
  const manure = play.player.items[Item_manure_1]!;
  play.server.faults.plan('area.homeManorHandler.onAddManure', 'cut');
  play.clock.advance(sysData.sysHome.homeConfigRef.manureTime * 1000);
  await play.until(() => play.player.items[Item_manure_1] === manure + 1, 'the manure is there', 60);
  // A comparison of texts: the empty text that stands there during a take sorts before '00:01', so
  // this waits for a countdown that is running again.
  await play.until(() => timeUpdateItem.time.text > '00:01', 'the next one is on its way', 60);
  expectAgreement(play);

  // Whoever is led there from a screen over it finds it in front.
  await play.tap('manor_view/商店', 0.5);
  sysData.sysFuncOpen.goHome(Functions.MANOR);
  await play.run(0.5);
  expect(play.views().at(-1)).toBe('manor_view');
});

// One story in three parts: a house raised with the help of a video, all plots handled by one
// button each, and what is left when the card has ended.
test('a house grows; with the card all plots are looked after at once', async () => {
  const { play, enter, ground, view } = await start({ [Item_seed_1]: 3, [Item_build]: 2, [Item_reap_2]: 10 });
  // Set on the server, so the client learns of the card with the reload that follows.
  play.player.privileges = {
    [PRIVILEGE_CARD_ID.MANOR_CARD]: { buyTime: play.server.now, buyReward: play.server.now, buyCount: 1 },
  };
  await play.reload();
  await enter();
  await play.tap(view().field.builds[1]!, 0.5);
  await play.tap('build_view/升级', 0.5);
  expect(playerData.manorData.record!.builds![1]!.time).toBeGreaterThan(0);
  const video = play.find('build_view')!.getComponent(BuildView)!.adBtn;
  // Only the first video fails. The second tap meets the usual `showRewardedVideoAd` again and
  // does shorten the work.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementationOnce((_, ended) => ended(pe_adPlayState.fail));
  await play.tap(video, 0.3);
  expect(play.text('tipsNode')).toContain('广告播放失败');
  // The work is over sooner, though the manor cannot be asked for anew.
  play.server.faults.plan('area.homeManorHandler.onManorInfo', { refuse: 500 });
  await play.tap(video, 1);
  expect(play.text('build_view')).toContain('Lv.2');
  expectAgreement(play);
  await play.tap('build_view/close', 0.3);

  await play.tap('manor_view/一键播种', 0.5);
  await play.tap('plant_view/播种', 1);
  // With the card three plots are open, and the three seeds are just enough for them.
  expect([1, 2, 3].map(plot => ground(plot).state)).toEqual(Array(3).fill(GroundState.growing));
  play.clock.advance(1800 * 1000);
  await play.run(3);
  await play.tap('manor_view/一键收获', 1);
  await play.run(3);
  // The three plots bring 39 together, where a single plot brought 10 in the test before, without
  // the card and with the second house still at its first level.
  expect([playerData.manorData.record!.builds![1]!.lv, playerData.bag.getAmount(Item_reap_1)]).toEqual([
    2, 39,
  ]);

  // A house is finished while he is elsewhere: he is stronger, and the next level can begin.
  for (const [item, amount] of [
    [Item_seed_1, 1],
    [Item_build, 8],
    [Item_reap_2, 80],
  ] as const)
    await play.give(item, amount);
  await play.wait(playerData.manorData.seed(3, Item_seed_1));
  await play.wait(playerData.manorData.upgrade(1));
  // He leaves before the work is done, so its end has to be noticed without the view of the manor.
  await play.tap('manor_view/back', 0.5);
  play.clock.advance(1800 * 1000);
  await play.run(8);
  expect(playerData.manorData.record!.builds![0]).toMatchObject({ lv: 2, time: 0 });
  // The new level counts for the fight score, which both sides work out for themselves.
  expect(playerData.attr.getFightScore()).toBe(contextOf(play.player).totals().fightScore);

  // The card has ended. Its plot locks once he has reaped what he sowed there.
  play.player.privileges = {};
  play.player.manor.exp = 0;
  await play.reload();
  await enter();
  // A plot that the card had opened stays open as long as a crop stands on it, or he would lose
  // what he sowed.
  expect([ground(3).isLocked, ground(3).state]).toEqual([false, GroundState.mature]);
  await play.tap(ground(3), 4);
  // 11 more on top of the 39, and with the plot empty the lock is back.
  expect([ground(3).isLocked, playerData.bag.getAmount(Item_reap_1)]).toEqual([true, 50]);
  expectAgreement(play);
});

test('the guild can be asked to help with each level of a house', async () => {
  const { play, enter, view } = await start({ [Item_build]: 5, [Item_reap_2]: 30 });
  play.unlock(Functions.GUILD);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  await play.tap('guild_view/back', 1);
  await enter();
  await play.tap(view().field.builds[1]!, 0.5);
  // The house begins at level 1. The second round shows that help can be asked for again, and not
  // just once for a house.
  for (const level of [2, 3]) {
    await play.tap('build_view/升级', 0.5);
    await play.tap('build_view/公会帮助', 0.5);
    const pleas = guildOf(play.server, play.player)!.pleas!.filter(({ uid }) => uid === play.player.id);
    // Pleas stay listed by player, so one whose end is still ahead is looked for.
    expect(pleas.some(({ end }) => end > play.server.now)).toBe(true);
    play.clock.advance(900 * 1000);
    await play.until(() => play.text('build_view').includes(`Lv.${level}`), 'the work is done', 5);
    await play.run(1);
  }
});

// Bob steals by requests while the owner watches on the screen. The second half puts a made-up
// list of thieves into the record, to look at times that have just run out.
test('a thief is seen at work, and chased away', async () => {
  const { play, enter, ground, view } = await start({ [Item_seed_3]: 1 });
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 26;
  await enter();
  await play.wait(playerData.manorData.seed(1, Item_seed_3));
  // Eight hours, enough for this kind of crop to ripen, since only a ripe one can be stolen.
  play.clock.advance(8 * 3600 * 1000);
  await play.run(2);
  bob.ask('area.homeManorHandler.onPlunderResource', { uid: play.player.id, id: 1 });
  await play.until(() => ground(1).state === GroundState.stealing, 'the thief is seen');
  await play.tap('manor_view/back', 0.5);
  await play.tap('park_view/back', 0.5);
  // Outside the manor a notice still tells of the thief.
  expect(play.find('有贼')).toBeDefined();
  await enter();
  play.player.manor.lv = 30;
  await play.tap(ground(1), 0.5);
  expect(play.text('repell_again_view')).toContain(`${bob.player.info.name} Lv26`);
  await play.tap('repell_again_view/驱赶', 1);
  await play.until(() => bob.heard('onManorPlunderFail').length > 0, 'he runs');
  await play.until(() => play.find('manor_view') !== undefined, 'the fight has been shown', 150);
  // After the chase the plot is ripe again and can be reaped, not empty.
  await play.until(() => ground(1).state === GroundState.mature, 'the crop stands there again');

  // What has ended since the answer was on its way: a thief who got off hides nobody else, and loot is asked for once.
  const { field, stealTimeUpdateItem } = view();
  const now = getSecond();
  // The first thief got away a second ago, the second has 600 seconds left. Just one entry may be
  // visible, and the list itself must stay open for him.
  const runList = [now - 1, now + 600].map((endtime, i) => ({ id: i + 1, endtime, lv: 30, type: 1 }));
  Object.assign(playerData.manorData.record!, { runList, endtime: now - 1 });
  field.initEscapeList();
  const { children } = field.escapeListView.content;
  expect([field.escapeRoot.active, children.filter(({ active }) => active).length]).toEqual([true, 1]);
  await play.run(0.1);
  await play.tap(children.find(({ active }) => active)!, 0.5);
  const { stealProgressBar } = play.find('repell_again_view')!.getComponent(RepellAgainView)!;
  // 600 seconds are a third of 1,800. One digit of precision allows for the moments that pass
  // during the taps.
  expect(stealProgressBar.progress, 'a third of the chase is left').toBeCloseTo(1 / 3, 1);
  const claim = vi.spyOn(gameApi.homeManorApi, 'onReqPlunderAward');
  for (let i = 0; i < 2; i++) stealTimeUpdateItem.init();
  // The time of the loot is over as well, so the first `init` claims it. The second must not claim
  // again while that request is under way.
  expect([claim.mock.calls.length, stealTimeUpdateItem.stealingTimer.active]).toEqual([1, false]);
});

// The friend's first crop is stolen with the answer cut; the second is watched while it ripens.
test('the player steals from a friend as often as the crop allows', async () => {
  const { play, enter } = await start();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 26;
  bob.player.items[Item_seed_1] = 1;
  // Both lists are filled, since the friendship has to hold from either side.
  bob.player.friends = [play.player.id];
  play.player.friends = [bob.player.id];
  bob.ask('area.homeManorHandler.onSeed', { id: 1, sid: Item_seed_1 });
  play.clock.advance(1800 * 1000);
  await play.run(1);
  await enter();
  await play.tap('manor_view/好友庄园', 0.7);
  await play.tap('manor_friend_view/拜访', 1);
  const visit = play.find('visitor_manor_view')!.getComponent(VisitorManorView)!;
  const ground = visit.field.grounds[0]!;
  await play.tap(ground, 0.5);
  // The theft has begun on the server although the player hears nothing of it.
  play.server.faults.plan('area.homeManorHandler.onPlunderResource', 'cut');
  await play.tap('ground_info_view/偷菜', 1);
  await play.until(
    () => ground.state === GroundState.stealing,
    'he is at it, though the answer was lost',
    40,
  );
  // His own theft must not be taken for that of somebody who was faster.
  expect(play.find('有人抢先了一步')).toBeUndefined();
  // Stealing takes five minutes, after which the loot comes without another tap.
  play.clock.advance(300 * 1000);
  await play.until(() => playerData.bag.getAmount(Item_reap_1) > 0, 'the loot is his');
  await play.until(() => ground.state === GroundState.mature, 'he has gone');
  expect(ground.steal.active).toBe(false);
  await play.run(1);
  expectAgreement(play);

  // A call for help in the chat leads there without the park, to which he returns all the same.
  viewManage.closeAllView();
  bob.player.items[Item_seed_1] = 1;
  bob.ask('area.homeManorHandler.onSeed', { id: 2, sid: Item_seed_1 });
  sysData.sysFuncOpen.goHome(Functions.MANOR, { id: bob.player.id, name: 'bob' });
  await play.until(() => !!play.find('visitor_manor_view'), 'he is there');
  await play.run(1);
  // What ripens while he looks at it can be stolen.
  const other = play.find('visitor_manor_view')!.getComponent(VisitorManorView)!.field.grounds[1]!;
  await play.tap(other, 0.5);
  const info = play.find('ground_info_view')!.getComponent(GroundInfoView)!;
  // Before the crop is ripe there is no button, just the hint that it has to ripen first.
  expect([info.stealBtn.active, info.groundInfoTips.text]).toEqual([false, '成熟后才能偷']);
  play.clock.advance(1800 * 1000);
  await play.run(2);
  // The open view changes by itself: the button appears, with five minutes of work and one more
  // theft allowed.
  expect([info.stealBtn.active, info.groundInfoTips.text]).toEqual([true, '需要5分钟，还能偷1次']);
  await play.tap('ground_info_view/close', 0.5);
  await play.tap('visitor_manor_view/回家园', 1);
  // All views had been closed before this visit, so the park is opened now and not merely
  // uncovered.
  expect(play.views().at(-1)).toBe('park_view');
});

// Starts below the level of the manor, then follows the daily seeds over three days, with a visit
// to the shop on the first.
test('the greenhouse gives seeds each morning, the shop sells so many a day', async () => {
  const bag = { [ItemIdStatic.ItemIdGold]: 140, [Item_reap_2]: 10 };
  // Level 1 keeps the manor shut. The pattern covers the error that is reported when the answer to
  // a purchase is cut further down.
  const { play, enter, view } = await start(bag, /shopBuy: .*time out/, 1);
  const count = (item: number) => playerData.bag.getAmount(item);
  // No seeds are given as long as the manor is not open.
  expect(count(Item_seed_1)).toBe(0);
  // The manor opens in the middle of the game.
  play.player.info.level = playerData.role._roleData.level = 25;
  // The level was changed by hand on both sides, so the client has to ask for what it opens.
  await play.wait(gameApi.loginRequestApi.requestOpened());
  await play.until(() => count(Item_seed_1) === 5, 'the first seeds are there', 60);
  await enter();
  await play.tap('manor_view/商店', 1);
  const goods = play.find('manor_shop_view')!.getComponentsInChildren(CommonShopItem);
  const manure = goods.find(({ titleTxt }) => titleTxt.text === '高级肥料')!;
  await play.tap(manure.node_btn, 0.5);
  await play.tap('common_AddShop/20', 1);
  expect(manure.tipsTxt.text).toContain('1/5');
  expectAgreement(play);
  await play.tap('rewardView/确定', 0.5);
  const wood = goods.find(({ titleTxt }) => titleTxt.text === '木材')!;
  await play.tap(wood.node_btn, 0.5);
  // One more than the single piece that the dialog starts with, so two pieces of wood are bought.
  await play.tap('common_AddShop/+1', 0.3);
  await play.tap('common_AddShop/20', 1);
  await play.tap('rewardView/确定', 0.5);
  const corn = goods.find(({ titleTxt }) => titleTxt.text === '玉米种')!;
  await play.tap(corn.node_btn, 0.5);
  await play.tap('common_AddShop/最大', 0.3);
  play.server.faults.plan('connector.homeManorHandler.onManorShopBuy', 'cut');
  await play.tap('common_AddShop/60', 1);
  // The whole allowance of the day is bought in one go and its answer lost. The count of 10/10 has
  // to come from the server by another way.
  await play.until(() => corn.tipsTxt.text.includes('10/10'), 'all of today are his, without an answer', 40);
  // Ten seeds, not twenty: the purchase counts once, and the button is gone for today.
  expect([count(Item_seed_2), corn.buyBtn.active]).toEqual([10, false]);
  expectAgreement(play);

  await play.tap('manor_shop_view/back', 0.5);
  // The houses can be raised with the wood.
  expect(view().field.builds[1]!.dot.child('red_point')?.active).toBe(true);
  await play.tap('manor_view/back', 0.5);
  await play.tap('park_view/back', 0.5);
  play.clock.advance(24 * 3600 * 1000);
  await play.run(2);
  await enter();
  // 5 of the first day and 5 of the second. He was outside the manor when the day changed and gets
  // them on coming back.
  await play.until(() => count(Item_seed_1) === 10, 'those of the new day are there', 60);
  play.clock.advance(24 * 3600 * 1000);
  // This time the manor stays open over the change of the day, and the next 5 have to come without
  // his entering again.
  await play.until(() => count(Item_seed_1) === 15, 'they come while he looks at the manor, too', 60);
  expectAgreement(play);
});
