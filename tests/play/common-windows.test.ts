/*
 * Plays through windows that many features share: making and opening gifts, the top list, the
 * settings and the sound of buttons. Most tests prepare the player on the server, open a window by
 * `open` or by taps, and then compare the server's items or the open views with what should have
 * come of it.
 */
import { expect, test, vi } from 'vitest';
import { AudioSource } from '#engine/sound';
import { DRD } from '#state/drd';
import type { CommonPropInfoChooseView } from '#ui/common/items/common-prop-info-choose-view';
import { CommonPropSynthesisView } from '#ui/common/items/common-prop-synthesis-view';
import type { CommonRank } from '#ui/common/ranks/common-rank';
import { SysSetItem } from '#ui/views/settings/sys-set-item';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { type Play, startPlay } from './bench';

const FRAGMENT = 4101;
const GIFT = 3002;

/**
 * Opens a view by its path without the taps that lead there; `fill` gives it its data. The type is
 * the caller's word and is not checked against the path.
 */
async function open<View extends ViewObject>(
  play: Play,
  path: string,
  fill: (view: View) => void = () => {},
) {
  viewManage.open(path, (view: View) => fill(view));
  await play.run(0.5);
}

test('fragments become a gift, and the gift brings what it holds', async () => {
  const play = await startPlay();
  play.player.items[FRAGMENT] = 25;
  // The amount is passed by hand, because the line above changes the server's items without
  // telling the client.
  await open<CommonPropSynthesisView>(play, 'view/home/common/common_prop_synthesis', view =>
    view.init({ itemId: FRAGMENT, amount: 25 }),
  );
  await play.tap('common_prop_synthesis/button/-1');
  await play.tap('common_prop_synthesis/button/合成', 0.5);
  // Ten fragments make one gift: 25 become 15, and one gift is there.
  expect([play.player.items[FRAGMENT], play.player.items[GIFT]]).toEqual([15, 1]);
  expect(play.views().at(-1)).toBe('rewardView');
  await play.tap('rewardView/确定');

  await open<CommonPropInfoChooseView>(play, 'view/home/common/common_prop_info_choose', view =>
    view.init({ itemId: GIFT, amount: 1 }),
  );
  // Taken before the gift is used, as the player may already own some of item 1002.
  const coins = play.player.items[1002] ?? 0;
  await play.tap('common_prop_info_choose/使用', 0.5);
  expect([play.player.items[GIFT], play.player.items[1002]]).toEqual([0, coins + 2000]);
  await play.tap('rewardView/close');
  expect(play.views()).toEqual(['homeView']);
});

test('a window about an item shows what is left of it, also when the answer was lost', async () => {
  const play = await startPlay();
  play.player.items[FRAGMENT] = 25;
  await open<CommonPropSynthesisView>(play, 'view/home/common/common_prop_synthesis', view =>
    view.init({ itemId: FRAGMENT, amount: 25 }),
  );
  const view = play.find('common_prop_synthesis')!.getComponent(CommonPropSynthesisView)!;
  await play.tap('common_prop_synthesis/button/-1');
  const left: unknown[] = [];
  for (let i = 0; i < 2; i++) {
    // Planned anew for each round. The server still does the work, as the falling count shows, but
    // its answer is lost; the five seconds after the tap give the client time to recover.
    play.server.faults.plan('connector.playerHandler.useItem', 'cut');
    await play.tap('common_prop_synthesis/button/合成', 5);
    left.push([play.player.items[FRAGMENT], view.numberInput.getNum()]);
  }
  // The window offers as many gifts as the rest allows: 15 fragments make one, 5 make none.
  expect(left).toEqual([
    [15, 1],
    [5, 0],
  ]);
});

test('a button sounds as soon as it is touched, unless the player wants it quiet', async () => {
  const play = await startPlay();
  await play.run(1);
  // Set up after the first second, so that sounds of the start are not counted.
  const heard = vi.spyOn(AudioSource.prototype, 'playOneShot');
  await play.tap('预告');
  expect(heard.mock.calls.map(([clip]) => clip.name)).toEqual(['sound/sound_1']);
  play.memory.set('set_sound', '0');
  await play.run(0.5);
  await play.tap('activityFunctionPreview/back');
  // Still the one call from the first tap: the second tap made no sound.
  expect(heard).toHaveBeenCalledTimes(1);
});

test('the player finds himself on the top list', async () => {
  const play = await startPlay();
  await open<CommonRank>(play, DRD.viewObject.commonRank);
  expect(play.text('commonRank')).toContain(play.player.info.name);
  await play.tap('commonRank/back');
  expect(play.views()).toEqual(['homeView']);
});

test('what the player has set is still so when he comes back', async () => {
  const play = await startPlay();
  play.player.info.level = 10;
  await play.reload();
  const switches = async () => {
    await play.tap('toxiang');
    await play.tap('设置', 0.5);
    await play.tap('set_main_view/系统', 0.3);
    return play.find('set_main_view')!.getComponentsInChildren(SysSetItem);
  };
  // One digit for each row, in the order of the window, such as `110011`.
  const isOn = (rows: SysSetItem[]) => rows.map(({ isOpen }) => Number(isOpen)).join('');
  const rows = await switches();
  expect(isOn(rows)).toBe('110011');
  // Each switch is tapped once, so every digit has to be the opposite after the reload. The rows
  // are fetched anew there, since the old ones belong to the window from before.
  for (const { btn_swap } of rows) await play.tap(btn_swap);
  await play.reload();
  expect(isOn(await switches())).toBe('001100');
});
