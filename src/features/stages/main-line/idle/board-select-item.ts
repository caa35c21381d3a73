/*
 * Shows a chapter as an entry that is either selected or not, and hands that chapter to
 * selectCallBack on a click. The click itself leaves the highlight alone, and does nothing before
 * setData has run.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ChapterRow } from '../rows';

/** A chapter among others, named by its first stage. */
export class BoardSelectItem extends Component {
  imgLiang = ref(Node);
  imgAn = ref(Node);
  liangName = ref(Label);
  anName = ref(Label);
  sData: ChapterRow | null = null;
  selectCallBack: ((chapter: ChapterRow) => void) | null = null;

  setData(chapter: ChapterRow, isSelected: boolean): void {
    this.sData = chapter;
    // Chapter 1 gives 1, chapter 3 gives 21.
    for (const label of [this.liangName, this.anName]) label.text = `第${10 * chapter.id - 9}关`;
    this.setSelect(isSelected);
  }

  setSelect(isSelected: boolean): void {
    this.imgLiang.active = isSelected;
    this.imgAn.active = !isSelected;
  }

  onClickSelect(): void {
    if (this.sData) this.selectCallBack?.(this.sData);
  }
}
