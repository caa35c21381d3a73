/*
 * Draws a row of chapter tabs and, for the chosen chapter, its awards and income rates beside the
 * amounts held in the store. The player's own chapter is selected first; tabs and arrows then both
 * lead to clickSelectItem, which redraws through updateChapter and updateFixedReward. The rates
 * and maxTime are worked out from iType and extensions, so a subclass has to set these two before
 * it asks for a redraw.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { ItemChange } from '#messages/records/item-change';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { OutboardViewType } from '#ui/home/time-away';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import type { ChapterRow } from '../rows';
import { BoardSelectItem } from './board-select-item';
import { capacityOf, type Extensions, incomeBonus, ratesOf } from './idle-store';

/** Tabs of the chapters, and what each of them brings by the minute. */
export abstract class ChapterIncomeView extends ViewObject {
  fixed_num1 = ref(Label);
  fixed_num2 = ref(Label);
  fixed_num3 = ref(Label);
  coin = ref(Sprite);
  guanzi = ref(Sprite);
  expItem = ref(Sprite);
  money = ref(Label);
  txt_lamp = ref(Label);
  scr_view = ref(ScrollView);
  tab_pref = ref(Prefab);
  content_ext = ref(RowList);
  btn_left = ref(Node);
  btn_right = ref(Node);
  /**
   * Chooses between the away and the present rates of a chapter, so it must be set before initTab,
   * which already draws them.
   */
  iType: OutboardViewType = OutboardViewType.TYPE_OFFLINE;
  maxTime = 0;
  curChapter = 1;
  selectChapter = 1;
  chapterList: ChapterRow[] = [];
  /**
   * The last steady income that was shown, kept so that a change of tab can redraw without asking
   * the server again.
   */
  fixRewards: ItemChange[] = [];
  /** Of the store that is shown. */
  extensions: Extensions = {};
  #tabs: XScrollView | null = null;

  initTab(): void {
    const { sysLevel } = sysData;
    this.curChapter = sysLevel.getChapterId(playerData.role._roleData.stageId ?? 0);
    this.selectChapter = this.curChapter;
    this.chapterList = sysLevel.getLestChapterList(this.curChapter);
    // The wrapper is created on the first call and reused later, as initTab may run again on the
    // same view.
    this.#tabs ??= new XScrollView(this.scr_view);
    this.#tabs.showRows(this.chapterList, this.tab_pref, BoardSelectItem, (tab, chapter) => {
      tab.setData(chapter, chapter.id === this.selectChapter);
      tab.selectCallBack = ({ id }) => this.clickSelectItem(id);
    });
    this.updateChapter(this.curChapter);
    this.scheduleOnce(() => this.#scrollToChapter());
  }

  clickSelectItem(chapterId: number): void {
    this.selectChapter = chapterId;
    for (const tab of this.scr_view.node.getComponentsInChildren(BoardSelectItem)) {
      tab.setSelect(tab.sData?.id === chapterId);
    }
    this.updateChapter(chapterId);
    this.#scrollToChapter();
  }

  #scrollToChapter(): void {
    const place = this.chapterList.findIndex(({ id }) => id === this.selectChapter);
    // The place becomes a fraction of the way: the third of five chapters gives 2 / 4 = 0.5. With
    // a single chapter the divisor stays 1 instead of 0.
    this.scr_view.scrollToPercentHorizontal(place / Math.max(1, this.chapterList.length - 1), 0.1);
  }

  /** "1" is the chapter before, "2" the next one. */
  onClickChangeBtn(_event: unknown, which: string): void {
    const next = this.selectChapter + (which === '1' ? -1 : 1);
    // At either end the neighbour is not in the list, and the press does nothing.
    if (this.chapterList.some(({ id }) => id === next)) this.clickSelectItem(next);
  }

  updateChapter(chapterId: number): void {
    this.btn_left.active = chapterId !== this.chapterList[0]?.id;
    this.btn_right.active = chapterId !== this.chapterList.at(-1)?.id;
    const { awardShow } = sysData.sysLevel.getlordLevelChapterRef(chapterId);
    this.content_ext.showRows(awardShow, PropItem, (cell, itemId) =>
      cell.setData({ itemId, amount: 0 }, false),
    );
    // The amounts belong to the store and not to a chapter, so the same ones go back in and just
    // the rates change.
    this.updateFixedReward(this.fixRewards, chapterId);
  }

  updateFixedReward(rewards: ItemChange[], chapterId: number): void {
    this.fixRewards = rewards;
    this.maxTime = capacityOf(this.extensions);
    const isAway = this.iType === OutboardViewType.TYPE_OFFLINE;
    const chapter = sysData.sysLevel.getlordLevelChapterRef(chapterId);
    const rates = ratesOf(chapter, isAway, incomeBonus(this.extensions.invite ?? 0, isAway));
    const icons = [this.coin, this.guanzi, this.expItem];
    const numbers = [this.fixed_num1, this.fixed_num2, this.fixed_num3];
    // ratesOf gives three entries at most, which is why the indexed icons and labels are there for
    // each of them.
    for (const [i, [itemId, text]] of rates.entries()) {
      this.setRewardIcon(icons[i]!, itemId);
      numbers[i]!.text = text;
    }
    // A missing entry counts as 0, as before the first answer, when fixRewards is still empty.
    const amountAt = (index: number) => changeNumToK(rewards[index]?.amount ?? 0, 1);
    this.money.text = amountAt(0);
    this.txt_lamp.text = amountAt(1);
  }

  setRewardIcon(picture: Sprite, itemId: number): void {
    setItemIcon(picture, itemId);
  }
}
