/*
 * Holds set-ups for single views, keyed by view path, each of which fills an opened view with
 * made-up data and needs no played game behind it. The amounts are long numbers such as
 * 12_345_678, and the random rewards are the shared sample list twice over, so the views are
 * filled generously.
 */
import { rewards } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { OutboardView } from '#features/stages/main-line/idle/outboard-view';
import type { ChapterCut } from '#features/stages/main-line/map/chapter-cut';
import type { LevelOffline } from '#features/stages/main-line/offline/level-offline';
import type { LevelAttrAdd } from '#features/stages/main-line/strip/level-attr-add';
import { ItemIdStatic } from '#state/public-def/items';
import { getSecond } from '#state/utils';
import { OutboardViewType } from '#ui/home/time-away';

export default {
  'view/outboardView': (view: OutboardView) => {
    view.initData(OutboardViewType.TYPE_IDLE, {
      fixedReward: [1002, 1003, 1001].map(itemId => ({ itemId, amount: 12_345_678 })),
      randomReward: [...rewards, ...rewards],
    });
    // Set after initData: 86_399 seconds ago, one second short of a day, which is 23:59:59.
    view.startTime = getSecond() - 86_399;
    view.lastTime = 0;
  },
  'view/equip_offline_challenge': (view: LevelOffline) =>
    view.init(
      {
        newStageId: 10_030,
        rewards: [ItemIdStatic.ItemIdCoin, ItemIdStatic.ItemIdBox].map(itemId => ({
          itemId,
          amount: 1_234_567,
        })),
      },
      10_027,
    ),
  'view/stages/chapter_cut': (view: ChapterCut) => view.initData(6, 7),
  'view/stages/level_attr_add': (view: LevelAttrAdd) => view.setAttrAdd(99_500),
} satisfies Samples;
