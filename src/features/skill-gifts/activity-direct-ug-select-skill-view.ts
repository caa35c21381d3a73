/*
 * Draws a list of skill items with one of them marked, and hands the marked one to the callback
 * that init was given. A tap on a row only moves the mark and draws the list again. The callback
 * runs on confirming alone, so whoever leaves by another way changes nothing.
 */
import { ref } from '#engine/refs';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { NamedChoice } from './skill-choices';

/** Lets the player choose one skill, by its item. */
export class ActivityDirectUGSelectSkillView extends HalfFullScreenView {
  skills = ref(RowList);
  #items: readonly number[] = [];
  #selected = 0;
  #chosen: (itemId: number) => void = () => {};

  init(selected: number, items: readonly number[], chosen: (itemId: number) => void): void {
    this.#items = items;
    this.#chosen = chosen;
    this.#select(selected);
  }

  #select(selected: number): void {
    this.#selected = selected;
    this.skills.showRows(this.#items, NamedChoice, (cell, itemId) =>
      cell.init(itemId, itemId === selected, () => this.#select(itemId)),
    );
  }

  onclickSuggest(): void {
    this.close();
    sysData.sysFuncOpen.goHome(Functions.RECOMMENDED_SKILLS);
  }

  onclickConfirm(): void {
    // Zero means that nothing is marked, so the view stays open.
    if (!this.#selected) {
      viewManage.showTips('请选择技能');
      return;
    }
    this.#chosen(this.#selected);
    this.close();
  }
}
