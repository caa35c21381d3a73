/*
 * Lists the chapter rewards of one copy and keeps the list current while the view exists. The
 * caller opens the view and hands a copy id to `initView`, which works out how far the player has
 * come, fetches the rows to show and fills the scroll list with them. The id is kept, so that the
 * end of a copy can run the same path again without an argument.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { clearedLevel } from '#features/copies/copy-data';
import type { ChapterRewardRow, CopyRow } from '#features/copies/rows';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ChapterRewardItem } from './chapter-reward-item';

/** What the chapters of the trial bring. */
export class ChapterRewardView extends HalfFullScreenView {
  /** Shows in place of the list while there is none. */
  empty = ref(Node);
  item = ref(Prefab);
  scrollV = ref(ScrollView);
  scr: XScrollView | null = null;
  maxLevel = 1;
  __copyRef: CopyRow | undefined;
  __copyId = 0;
  show_rewards: readonly ChapterRewardRow[] = [];

  override onLoad(): void {
    overallEventTarget.on('ReceivedShilianReward', this.initView, this);
    // The answer to a claim may have been lost.
    overallEventTarget.on('CopyEndEvent', this.#refresh, this);
  }

  /**
   * An arrow function, since `CopyEndEvent` must not pass its own arguments on to `initView` as a
   * copy id.
   */
  #refresh = (): void => this.initView(this.__copyId);

  initView(copyId: number): void {
    const { sysCopy } = sysData;
    // Made on the first call and kept, as `initView` runs again after each claim.
    this.scr ??= new XScrollView(this.scrollV);
    this.__copyId = copyId;
    this.__copyRef = sysCopy.getCopyRefById(copyId);
    // Never more than the copy has floors, and 0 where the copy has no row.
    this.maxLevel = Math.min(clearedLevel(copyId), this.__copyRef?.copyLevelRefs.length ?? 0);
    this.show_rewards = sysCopy.getShowCopyChapterRewards(copyId, this.maxLevel);
    this.empty.active = this.show_rewards.length === 0;
    this.scr.showRows(this.show_rewards, this.item, ChapterRewardItem, (row, reward) =>
      row.initData(this.maxLevel, copyId, reward),
    );
  }
}
