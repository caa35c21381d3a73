import { expect, test, vi } from 'vitest';
import { AudioSource } from '#engine/sound';
import { DRD } from '#state/drd';
import type { CommonPropInfoChooseView } from '#ui/common/items/common-prop-info-choose-view';
import type { CommonPropSynthesisView } from '#ui/common/items/common-prop-synthesis-view';
import type { CommonRank } from '#ui/common/ranks/common-rank';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { type Play, startPlay } from './bench';

const FRAGMENT = 4101;
const GIFT = 3002;

async function open<View extends ViewObject>(
  play: Play,
  path: string,
  fill: (view: View) => void = () => {},
) {
  viewManage.shortLoad<View>(path, view => {
    fill(view);
    view.show();
  });
  await play.run(0.5);
}

test('fragments become a gift, and the gift brings what it holds', async () => {
  const play = await startPlay();
  play.player.items[FRAGMENT] = 25;
  await open<CommonPropSynthesisView>(play, 'view/home/common/common_prop_synthesis', view =>
    view.init({ itemId: FRAGMENT, amount: 25 }),
  );
  await play.tap('common_prop_synthesis/button/-1');
  await play.tap('common_prop_synthesis/button/合成');
  await play.run(0.5);
  expect([play.player.items[FRAGMENT], play.player.items[GIFT]]).toEqual([15, 1]);
  expect(play.views().at(-1)).toBe('rewardView');
  await play.tap('rewardView/确定');

  await open<CommonPropInfoChooseView>(play, 'view/home/common/common_prop_info_choose', view =>
    view.init({ itemId: GIFT, amount: 1 }),
  );
  const coins = play.player.items[1002] ?? 0;
  await play.tap('common_prop_info_choose/使用');
  await play.run(0.5);
  expect([play.player.items[GIFT], play.player.items[1002]]).toEqual([0, coins + 2000]);
  await play.tap('rewardView/close');
  expect(play.views()).toEqual(['homeView']);
});

test('a button sounds as soon as it is touched, unless the player wants it quiet', async () => {
  const play = await startPlay();
  await play.run(1);
  const heard = vi.spyOn(AudioSource.prototype, 'playOneShot');
  await play.tap('世界等级');
  expect(heard.mock.calls.map(([clip]) => clip.name)).toEqual(['sound/sound_1']);
  play.memory.set('set_sound', '0');
  await play.tap('世界等级');
  expect(heard).toHaveBeenCalledTimes(1);
});

test('the player finds himself on the top list', async () => {
  const play = await startPlay();
  await open<CommonRank>(play, DRD.viewObject.commonRank);
  expect(play.text('commonRank')).toContain(play.player.info.name);
  await play.tap('commonRank/back');
  expect(play.views()).toEqual(['homeView']);
});
