/*
 * Opens the reward windows on a UI stage that is started anew for each test, and checks what their
 * labels, nodes and item cells show. `frames` lets views settle and `seconds` moves the clock, so
 * countdowns and delays run without real waiting. The helpers `open`, `pass` and `win` fill a view
 * with small records, and the tests then read the view itself.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import type { ItemPair } from '#state/public-def/items';
import { frames, seconds } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { PropItem } from '../../widgets/prop-item';
import type { AwardShowPop } from './award-show-pop';
import type { CommonPassSuccess, PassRecord } from './common-pass-success';
import { CommonRewardPreItem } from './common-reward-pre-item';
import type { CommonRewardPreview, RewardStep } from './common-reward-preview';
import type { RewardView } from './reward-view';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
});

test('a track opens at the first step that waits', async () => {
  const open = async (claimed: number, showReward = 0) => {
    // Ten steps ask for 50, 100 and so on up to 500; the first `claimed` of them go into `done` by
    // id.
    const steps = Array.from({ length: 10 }, (_, i): RewardStep => {
      return { id: i + 1, condit: 50 * (i + 1), reward: [[1002, i + 1]], showReward };
    });
    const done = Object.fromEntries(steps.slice(0, claimed).map(({ id }) => [id, 1]));
    const view = await stage.open<CommonRewardPreview>(DRD.viewObject.commonRewardPreview, view =>
      view.init(steps, done, '消耗#{1}个'),
    );
    await frames(4);
    return view;
  };
  // Gives 1 while `offset.y` is 0, and 0 once it has reached `maxOffset.y`. The 0.6 below
  // therefore means that 0.4 of the way is covered, the same share as in the top list.
  const placeOf = ({ scrollView }: CommonRewardPreview) => 1 - scrollView.offset.y / scrollView.maxOffset.y;
  const some = await open(3, 1);
  expect(placeOf(some)).toBeCloseTo(0.6);
  expect(some.topScrollView.offset.x / some.topScrollView.maxOffset.x).toBeCloseTo(0.4);
  const rows = some.scrollView.node.getComponentsInChildren(CommonRewardPreItem);
  const claimed = rows.map(
    row => `${row.titleTxt.text} ${row.node.getComponentInChildren(PropItem)!.got.active}`,
  );
  // With three claimed, step 3 at 150 carries the mark and step 4 at 200 does not. The number
  // takes the place of `#{1}` in the pattern.
  expect(claimed).toContain('消耗150个 true');
  expect(claimed).toContain('消耗200个 false');
  const all = await open(10);
  expect([placeOf(all), all.topScrollView.node.active]).toEqual([0, false]);
});

/**
 * `record` is spread last, so a test overrides only what it is about. The default `next` is a new
 * mock for each call.
 */
const pass = (record: Partial<PassRecord>, next = vi.fn()) =>
  stage.open<CommonPassSuccess>(DRD.viewObject.commonPassSuccess, view =>
    view.init({ rewards: [{ itemId: 1002, amount: 5 }], maxLevel: 12, ...record }, next),
  );

test('after a cleared floor it goes on by itself, once', async () => {
  const next = vi.fn();
  const view = await pass({ totalTime: 3 }, next);
  expect([view.passTxt.text, view.timeTxt.text]).toEqual(['通关第12层', '3秒后自动挑战']);
  // After 2.1 of 3 seconds 0.9 are left, which the label rounds up to 1. One more second passes
  // the end, and only then may `next` run.
  seconds(2.1);
  expect([view.timeTxt.text, next.mock.calls.length]).toEqual(['1秒后自动挑战', 0]);
  seconds(1);
  expect([next.mock.calls.length, view.valid]).toEqual([1, false]);

  // The mock already counts one call from the first view. The tap adds the second, and the two
  // seconds that follow outlast this view's own countdown of 1, which must not add a third.
  const tapped = await pass({ totalTime: 1 }, next);
  tapped.closeCallback = vi.fn();
  tapped.onClickBtnCB();
  seconds(2);
  expect(next).toHaveBeenCalledTimes(2);
  expect(tapped.closeCallback).toHaveBeenCalledTimes(1);
});

test('without a time it waits for the player or for the wild boss', async () => {
  const view = await pass({});
  seconds(3);
  expect([view.timeTxt.node.active, view.valid]).toEqual([false, true]);
  overallEventTarget.emit('WildBossSubscribeClick');
  await frames(1);
  expect(view.valid).toBe(false);
  const bare = await stage.open<CommonPassSuccess>(DRD.viewObject.commonPassSuccess, view =>
    view.initNoRewardView('通关困难'),
  );
  expect([bare.passTxt.text, bare.noRewardHideNode.map(({ active }) => active)]).toEqual([
    '通关困难',
    [false],
  ]);
});

test('a list of rewards leaves its gaps out', async () => {
  const view = await stage.open<AwardShowPop>(DRD.viewObject.awardShowView, view =>
    view.init([[1002, 1], null, [1006, 2]]),
  );
  await frames(1);
  const cells = view.content.children.map(cell => cell.getComponent(PropItem)?.getData());
  expect(cells).toEqual([
    { itemId: 1002, amount: 1 },
    { itemId: 1006, amount: 2 },
  ]);
});

test('what is won in quick succession is one window, which a tap anywhere closes', async () => {
  const win = (...won: ItemPair[]) =>
    stage.open<RewardView>(DRD.viewObject.rewardView, view => {
      view.setData(won.map(([itemId, amount]) => ({ itemId, amount })));
    });
  const view = await win([1002, 5], [1006, 1]);
  // No time has passed since the window opened, so its short lock of 0.3 seconds still holds and
  // the tap is ignored.
  view.onclickClose();
  expect(view.valid).toBe(true);
  // The second view finds one with the same title and description on top, hands over its entries
  // and destroys itself. The 7 join the 5 in the first window, which gives 12.
  await win([1002, 7]);
  await frames(2);
  const shown = view.node.getComponentsInChildren(PropItem).map(cell => cell.getData());
  // The match is partial because the cells are also given a `flagType`.
  expect(shown).toMatchObject([
    { itemId: 1002, amount: 12 },
    { itemId: 1006, amount: 1 },
  ]);
  seconds(0.5);
  view.onclickClose();
  await frames(1);
  expect([view.valid, stage.manager.getTopView()]).toEqual([false, null]);
});
