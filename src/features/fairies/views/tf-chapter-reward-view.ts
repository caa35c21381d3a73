/*
 * Shows what the reward boxes of the chapters hold, one row per chapter. The chapter table goes to
 * a scroll list built in start, and a row's component then fills its own container with one
 * PropItem for each reward. The player's progress plays no part, so claimed boxes are listed like
 * the others.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import type { TFChapterRow } from '../rows';

/** What the boxes of all chapters hold. */
export class TFChapterRewardView extends HalfFullScreenView {
  scr = ref(ScrollView);
  pfReward = ref(Prefab);
  #list: XScrollView | null = null;

  override start(): void {
    this.#list = new XScrollView(this.scr);
    // Without gaps.
    const rows = sysData.sysTFGame.haloElfChapterRef.flat();
    this.#list.showRows(rows, this.pfReward, TFChapterRewardItem, (item, row) => item.setData(row));
  }

  /**
   * The list exists only once start has run, so a view destroyed earlier has nothing to release.
   */
  override onDestroy(): void {
    this.#list?.destroy();
  }
}

export class TFChapterRewardItem extends Component {
  txtChapter = ref(Label);
  item = ref(Prefab);
  content = ref(Node);

  setData({ name, Rewards1, Rewards2, Rewards3 }: TFChapterRow): void {
    this.txtChapter.text = name;
    // Box order is kept and equal items aren't summed: boxes with 2, 1 and 3 rewards give six
    // cells.
    const rewards = [...Rewards1, ...Rewards2, ...Rewards3];
    showRows(this.content, this.item, rewards, PropItem, (cell, reward) => cell.setData(reward));
  }
}
