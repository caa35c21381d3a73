/*
 * Drives the quantity windows and their stepper through a built UI stage, with the game's requests
 * replaced by fixed answers. A test sets `stage.amounts`, opens a window by its path, taps by step
 * name or button number, and reads back label texts, `stage.tips`, `stage.stored` and whether the
 * node is ending. The spy that `answer` returns shows what was asked of the server. Taps on one
 * view build on each other, so the order of the calls inside an expected array matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { onGoHome } from '#state/tables/function-screens';
import { put } from '#state/testing/stage';
import { builtNode, frames } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import type { ItemPriceRow } from '../shop/shop-row';
import type { CommonAddItem } from './common-add-item';
import { CommonNumberInput, type NumberStep } from './common-number-input';
import type { CommonSpeedUp } from './common-speed-up';
import type { CommonTransformItem } from './common-transform-item';
import type { CommonUseItem } from './common-use-item';

const COIN = 1002;
const SPEED_UP = 1005;
const GOLD = 1006;
let stage: UiStage;

// A new stage for each test keeps the amounts, tips and stored items of one test out of the next.
beforeEach(async () => {
  stage = await startUiStage();
  vi.spyOn(console, 'info').mockReturnValue();
});

/** Every request answers so. */
function answer(code: MsgCode, data: object = {}) {
  // One spy serves all three requests, so its calls show the arguments but not which request was
  // made. Calling `answer` again installs a new spy, whose count starts from nothing.
  const asked = vi.fn();
  const ask = async (...values: unknown[]) => {
    asked(...values);
    return { code, data };
  };
  Object.assign(gameApi, {
    careerApi: { requestTransferItem: ask },
    shopApi: { quickBuy: ask },
    boxApi: { useSpeedUpItem: ask },
  });
  return asked;
}

test('the stepper keeps to its bound, whatever is tapped or typed', async () => {
  const input = (await builtNode('view/home/common/number_input')).getComponent(CommonNumberInput)!;
  // `initData` comes first because it sets the bound that the starting number and the step are
  // then held to.
  const after = (bound: number, from: number, step: NumberStep) => {
    input.initData(bound);
    input.setNum(from);
    input.onClikChangeNum(null, step);
    return input.getNum();
  };
  // Ten less than 7 stops at 1, while ten less than 10 gives 0, so 0 is reached only from a number
  // that the step uses up exactly or from 0 itself. `minsub` gives 1 even where the bound is 0.
  const cases: [bound: number, from: number, step: NumberStep, to: number][] = [
    [20, 1, 'sub', 0],
    [20, 0, 'sub', 0],
    [20, 10, 'tensub', 0],
    [20, 7, 'tensub', 1],
    [20, 0, 'tensub', 0],
    [20, 20, 'add', 20],
    [20, 15, 'tenadd', 20],
    [0, 0, 'tenadd', 0],
    [20, 9, 'minsub', 1],
    [0, 0, 'minsub', 1],
    [20, 3, 'maxadd', 20],
  ];
  // Step and start stand on both sides so that a failure names its case.
  for (const [bound, from, step, to] of cases)
    expect([step, from, after(bound, from, step)]).toEqual([step, from, to]);

  const typed = (bound: number, text: string) => {
    input.initData(bound);
    input.edit.typed(text);
    return `${input.getNum()} ${input.edit.text}`;
  };
  // Text beyond the bound is cut to it, and empty text becomes 1, or 0 where the bound is 0. Of
  // "1x" the leading digit counts.
  expect([
    typed(20, '12'),
    typed(20, '99'),
    typed(20, ''),
    typed(0, ''),
    typed(0, '3'),
    typed(20, '1x'),
  ]).toEqual([...['12 12', '20 20', '1 1', '0 0', '0 0', '1 1']]);

  // More or fewer items have come meanwhile.
  const rebound = (bound: number, from: number, next: number) => {
    input.initData(bound);
    input.setNum(from);
    input.setBound(next);
    return [input.getNum(), input.ownNum];
  };
  // A new bound keeps the number where it fits and lowers it where it does not, as 12 becomes 10.
  // A 0 that was forced by a bound of 0 rises to 1, but a 0 chosen under a bound of 20 stays.
  expect([rebound(20, 3, 30), rebound(20, 12, 10), rebound(0, 0, 5), rebound(20, 0, 30)]).toEqual([
    [3, 30],
    [10, 10],
    [1, 5],
    [0, 30],
  ]);

  const heard: unknown[] = [];
  input.initData(5, number => heard.push('use', number), true);
  input.limitCallback = number => heard.push('limit', number);
  input.operateCallback = (step, before) => heard.push(step, before);
  // With `true` as third argument the number starts at the bound, and setting up calls no
  // callback. That is why `CommonUseItem` shows its first gain itself.
  expect([input.getNum(), ...heard]).toEqual([5]);
  input.onClikChangeNum(null, 'sub');
  input.edit.typed('2');
  // The step callback gets the number from before the step, here 5, and the others the new one.
  // After a tap the limit is told before the use; after typing it is the other way round.
  expect(heard).toEqual(['sub', 5, 'limit', 4, 'use', 4, 'use', 2, 'limit', 2]);
});

test('items to use are handed over once, and none is not', async () => {
  stage.amounts[COIN] = 3;
  const use = vi.fn();
  const path = 'view/home/common/common_use_item';
  const view = await stage.open<CommonUseItem>(path, view => view.initData(COIN, 20, use));
  // Ten more is cut to the three owned, which at 20 each makes the 60 shown.
  view.numberInput.onClikChangeNum(null, 'tenadd');
  expect([view.ownNum.text, view.gain.text]).toEqual(['已拥有: 3', '使用后可获得强化值: 60']);
  view.onClickUse();
  // Closing takes a frame to finish; only then does the view stop being valid.
  await frames(1);
  expect([use.mock.calls, view.valid]).toEqual([[[3]], false]);
  // With none owned the number is 0, so `onClickUse` returns before the callback and before
  // closing.
  stage.amounts[COIN] = 0;
  const empty = await stage.open<CommonUseItem>(path, view => view.initData(COIN, 20, use));
  empty.onClickUse();
  expect([use.mock.calls.length, empty.node.ending]).toEqual([1, false]);
});

test('a conversion stores and tells what came of it; a refused one can be tried again', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // One piece now converts into 5 of the other item, so the 3 typed below promise 15.
  Object.assign(sysData.sysItem.getItemCfg(COIN)!, { sell: [GOLD, 5] });
  stage.amounts[COIN] = 4;
  const view = await stage.open<CommonTransformItem>(DRD.viewObject.commonTransformItem, view =>
    view.initData(COIN),
  );
  view.useCallback = vi.fn();
  // One less than the starting number gives 0, which is turned down with a tip before any request.
  view.numberInput.onClikChangeNum(null, 'sub');
  view.onClickTransform();
  expect(stage.tips).toEqual(['请输入大于0的转换数量']);
  view.numberInput.edit.typed('3');
  expect(view.target.getData()).toEqual({ itemId: GOLD, amount: 15 });

  answer(MsgCode.ERROR, { errorCode: 500 });
  await view.onClickTransform();
  expect([view.node.ending, stage.stored]).toEqual([false, []]);
  // The new spy has not seen the refused attempt, so exactly one call is expected. What gets
  // stored is taken from this reply, first the consumed items and then the rewards.
  const asked = answer(MsgCode.OK, {
    consumes: [{ itemId: COIN, amount: -3 }],
    rewards: [{ itemId: GOLD, amount: 15 }],
  });
  await view.onClickTransform();
  expect([asked.mock.calls, stage.stored]).toEqual([
    [[COIN, 3]],
    [
      [COIN, -3],
      [GOLD, 15],
    ],
  ]);
  expect(view.useCallback).toHaveBeenCalledWith(3);
  expect(view.node.ending).toBe(true);
});

test('each quick purchase costs its own price, up to the limit and to what the player has', async () => {
  // The price depends on how many were bought before. With 2 made, the next ones cost 30, 40 and
  // 50, so the totals run 30, 70 and 120.
  const prices = [10, 20, 30, 40, 50, 60].map((amount): [number, number] => [GOLD, amount]);
  const row: ItemPriceRow = { itemId: COIN, costItemId: GOLD, price: prices, quota: 1, quotaNumber: 5 };
  const limits = { made: 2 };
  const setitemLimit = vi.fn();
  // The count is read through a function, so changing `limits.made` later reaches the windows
  // opened after it.
  put({ shop: { getByitemLimit: () => limits.made, setitemLimit } });
  stage.amounts[GOLD] = 100;
  const asked = answer(MsgCode.OK, { rewards: [{ itemId: COIN, amount: 2 }] });
  const open = (row: ItemPriceRow) =>
    stage.open<CommonAddItem>(DRD.viewObject.commonAddItem, view => view.init(row));

  const view = await open(row);
  const shown = (button: string) => {
    view.onclickButton(null, button);
    return `${view.num.text}: ${view.cost.text}`;
  };
  // Button 2 cannot go below 1. The limit of 5 less the 2 made leaves 3, so the last tap on button
  // 1 changes nothing.
  expect([view.cost.text, shown('2'), shown('1'), shown('3'), shown('1')]).toEqual([
    ...['100/30', '1: 100/30', '2: 100/70', '3: 100/120', '3: 100/120'],
  ]);
  view.onclickButton(null, '5');
  // 120 is more than the 100 owned, so no request goes out. Taking the tip off the list makes sure
  // that the next check sees a new one.
  expect([stage.tips.pop(), asked.mock.calls]).toEqual(['勾玉不足', []]);
  expect([shown('4'), shown('1')]).toEqual(['1: 100/30', '2: 100/70']);
  await view.onclickButton(null, '5');
  expect([asked.mock.calls, setitemLimit.mock.calls]).toEqual([[[COIN, 2]], [[COIN, 2]]]);
  expect([stage.stored, view.node.ending]).toEqual([[[COIN, 2]], true]);

  // All five purchases are now made, so button 5 only gives a tip.
  limits.made = 5;
  const late = await open(row);
  late.onclickButton(null, '5');
  expect(stage.tips.pop()).toBe('已达到最大购买次数');

  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const closed = await open({ ...row, quota: 0 });
  closed.onclickButton(null, '5');
  expect(errors.mock.lastCall?.[0]).toContain('道具购买,参数错误data.shopdata');
});

test('speed-up items go no further than the timer needs', async () => {
  const done = vi.fn();
  const open = (seconds: number) =>
    stage.open<CommonSpeedUp>(DRD.viewObject.common_SpeedUp, view =>
      view.init(seconds, CycleOperType.BoxUpgradeEnd, done),
    );
  stage.amounts[SPEED_UP] = 30;
  // One item covers 300 seconds and a started stretch counts in full: 301 seconds need 2 items,
  // and so do exactly 600.
  expect((await open(301)).edit.text).toBe('2');
  expect((await open(600)).edit.text).toBe('2');
  const view = await open(15 * 300);
  const tap = (button: string) => {
    view.onclickButton(null, button);
    return view.edit.text;
  };
  // 30 are owned but 4500 seconds need only 15, which is the bound. Button 4 takes ten off, from
  // 14 to 4 and then down to 1; button 3 adds ten, to 11 and then up to 15.
  expect([tap('1'), tap('2'), tap('4'), tap('4'), tap('3'), tap('3')]).toEqual([
    '15',
    '14',
    '4',
    '1',
    '11',
    '15',
  ]);
  expect(view.time.text).toBe('可加速时间:01:15:00');
  view.edit.typed('99');
  expect(view.edit.text).toBe('15');
  view.edit.typed('');
  view.onclickButton(null, '5');
  expect([stage.tips, view.node.ending]).toEqual([['请输入正确的数量'], false]);

  view.edit.typed('4');
  const asked = answer(MsgCode.OK, { newTime: 1234, consumeItems: [{ itemId: SPEED_UP, amount: -4 }] });
  await view.onclickButton(null, '5');
  expect([asked.mock.calls, stage.stored]).toEqual([[[CycleOperType.BoxUpgradeEnd, 4]], [[SPEED_UP, -4]]]);
  // The end time from the reply replaces the stored one, and the opener is told once.
  expect([playerData.cycle.getCysNum(CycleOperType.BoxUpgradeEnd), done.mock.calls.length]).toEqual([
    1234, 1,
  ]);
  expect(view.node.ending).toBe(true);

  const slow = await open(301);
  // The need is worked out again when buying: 301 seconds called for 2 items, but the 299 left
  // after the wait call for 1.
  stage.wait(2);
  slow.onclickButton(null, '5');
  expect(asked.mock.lastCall).toEqual([CycleOperType.BoxUpgradeEnd, 1]);

  stage.amounts[SPEED_UP] = 1;
  // 900 seconds would take 3 items, but the single one owned is the bound. Ten less than 1 gives
  // 0.
  const last = await open(900);
  last.onclickButton(null, '4');
  expect(last.edit.text).toBe('0');
});

test('a player without speed-up items sees where to get them', async () => {
  // No speed-up items are set in this test, and the shop is registered as a place to go to.
  onGoHome(Functions.SHOP, () => {});
  await stage.open<CommonSpeedUp>(DRD.viewObject.common_SpeedUp, view =>
    view.init(900, CycleOperType.BoxUpgradeEnd, vi.fn()),
  );
  await frames(5);
  // The list of sources stands alone in the layer, so the speed-up window is no longer there.
  expect(stage.manager.layer0.children.map(({ name }) => name)).toEqual(['common_Access_methods_small']);
});
