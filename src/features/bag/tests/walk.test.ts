/*
 * Plays through the bag against a test server: listing, using up a gift, choosing out of a box,
 * and the list of new items. Each test starts its own play, gives or books items, taps by path or
 * label, and then compares views and amounts. Time moves on by play.run and by the second argument
 * of a tap, so the waits are part of what is tested.
 */
import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { PropItem } from '#ui/widgets/prop-item';

const GIFT = 3001;
const CHARCOAL = 1050;
const WING_DUST = 190_001;
const WING_FAVOUR = 190_031;

async function openBag(play: Play): Promise<void> {
  sysData.sysFuncOpen.goHome(Functions.BAG);
  // Callers look for cells at once, so this returns only after the view is listed and a little
  // more time has run.
  await play.until(() => play.views().includes('bag_view'), 'the bag shows');
  await play.run(0.2);
}

test('the bag lists what the player has, and follows what happens to it', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.give(CHARCOAL, 3);
  await play.give(GIFT, 2);
  expect(playerData.bag.redHasNewBagItem()).toBe(true);
  await openBag(play);
  // Reads the text anew at each call, so one function serves before and after a change.
  const counts = () => play.text('bag_view/scrollV').match(/\d+/g);
  const cells = play.find('bag_view/scrollV')!.getComponentsInChildren(PropItem);
  // He had the speed-ups before, and materials come all the time.
  expect(cells.filter(({ newItem }) => newItem.active).map(({ data }) => data?.itemId)).toEqual([GIFT]);
  // The gift is of the best quality; then come tickets and speed-ups that all have.
  expect(counts()).toEqual(['2', '3', '3', '5', '3']);
  await play.give(CHARCOAL, 4);
  expect(counts()).toEqual(['2', '3', '3', '5', '7']);
  playerData.bag.setPopNum(GIFT, 0);
  await play.run(0.2);
  // An amount of zero takes the cell away instead of showing 0, so the leading 2 is gone.
  expect(counts()).toEqual(['3', '3', '5', '7']);
  await play.tap('技能碎片');
  expect(play.find('暂无道具')).toBeDefined();
  await play.tap('bag_view/close', 0.2);
  expect([play.views(), playerData.bag.redHasNewBagItem()]).toEqual([['homeView'], false]);
});

test('a gift is opened where it lies in the bag', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.give(GIFT, 3);
  await openBag(play);
  const cells = () => play.find('bag_view/scrollV')!.getComponentsInChildren(PropItem);
  const gift = () => cells().find(({ data }) => data?.itemId === GIFT);
  await play.tap(gift()!.node, 0.3);
  await play.tap('common_prop_info_choose/使用', 0.3);
  await play.tap('rewardView/close');
  // One use spent the whole stack of three, so the cell is looked up anew and not found.
  expect([play.views(), gift()]).toEqual([['homeView', 'bag_view'], undefined]);
  expectAgreement(play);
});

test('out of a box the player takes what he chooses, as often as he opens it', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.give(WING_FAVOUR, 3);
  await openBag(play);
  const cells = () => play.find('bag_view/scrollV')!.getComponentsInChildren(PropItem);
  await play.tap(cells().find(({ data }) => data?.itemId === WING_FAVOUR)!.node, 0.3);
  await play.tap('commonChooseView/确定', 0.3);
  // Confirming with nothing chosen must cost nothing.
  expect(playerData.bag.getAmount(WING_FAVOUR)).toBe(3);
  await play.tap('commonChooseView/翎羽', 0.2);
  await play.tap('commonChooseView/+1', 0.2);
  await play.tap('commonChooseView/确定', 0.5);
  await play.tap('rewardView/close');
  // The +1 makes it two boxes in one go: 3 - 2 leaves 1, and the dust stands at 240.
  expect([WING_FAVOUR, WING_DUST].map(id => playerData.bag.getAmount(id))).toEqual([1, 240]);
  expect(play.views()).toEqual(['homeView', 'bag_view']);
  expectAgreement(play);
});

test('new items are listed over the home screen, and never over what the player reads', async () => {
  const play = await startPlay();
  await play.run(1);
  const list = () => play.find('sys_clayjar_gettips')?.activeInScene ?? false;
  await openBag(play);
  void playerData.bag.resultData([{ itemId: CHARCOAL, amount: 2, newAmount: 2 }], true);
  // Longer than the five seconds the list lives. It survives because its time stands still while
  // the bag covers it.
  await play.run(6);
  expect(list()).toBe(false);
  await play.tap('bag_view/close', 0.5);
  expect(list()).toBe(true);
  await openBag(play);
  expect(list()).toBe(false);
  await play.tap('bag_view/close', 0.5);
  expect(list()).toBe(true);
  // Half a second or more was already spent in sight, so five more are enough to end it.
  await play.run(5);
  expect(play.find('sys_clayjar_gettips')).toBeUndefined();
});
