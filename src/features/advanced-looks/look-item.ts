/*
 * One cell in a row of looks. Its owner calls show to fill it and sets clickCallback; a tap then
 * hands back the index given to show, and the owner answers by calling setSelect on the cells.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { setSprite, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import type { Look } from './looks';

/** A look among others to choose from; locked ones are grey. */
export class LookItem extends Component {
  seat = ref(Medallion);
  cur_idx = 0;
  isOpen = false;
  clickCallback: ((index: number) => void) | null = null;

  /**
   * Leaves the note and the selection as they were, so a cell that is filled again needs those set
   * by its owner.
   */
  show(
    index: number,
    { icon, quality }: Pick<Look, 'icon' | 'quality'>,
    isOpen: boolean,
    isRed = false,
  ): void {
    this.cur_idx = index;
    this.isOpen = isOpen;
    this.seat.quality = quality;
    this.seat.locked = !isOpen;
    void setSprite(this.seat.icon, DRD.icon.itemPath + icon);
    this.markRed(isRed);
  }

  markRed(isRed: boolean): void {
    showRedPoint(this.node, isRed);
  }

  /** Below the picture, such as a level. */
  setNote(text: string): void {
    this.seat.label.text = text;
  }

  setSelect(isSelected: boolean): void {
    this.seat.chosen = isSelected;
  }

  onClickButton(): void {
    this.clickCallback?.(this.cur_idx);
  }
}
