/*
 * Shows one group in the list of areas and splits its areas into pages of ten. A click toggles the
 * group, fills the pages from the stored list and then tells the owner through selectCallback. The
 * owner can select or deselect the group with setSelect, which opens or closes it without filling
 * any pages. Choosing a page goes through setSubSelect, which keeps one page selected at a time.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Area } from '#state/player-data';
import { SubAreaItem, titleColor } from './sub-area-item';

export const title_conf = ['最近登录', '冒险者大区'] as const;

/** The group of recent logins has no pages. */
export const RECENT_GROUP = 0;

const PAGE = 10;

/** A group of areas, with its pages of ten below it while it is chosen. */
export class FirstAreaItem extends Component {
  arrow = ref(Node);
  title = ref(Label);
  img_normal = ref(Node);
  img_select = ref(Node);
  sub_widget = ref(Node);
  item_pref = ref(Prefab);
  idx = 0;
  selectCallback: ((index: number) => void) | null = null;
  isOpen = false;
  item_list: SubAreaItem[] = [];
  server_list: readonly Area[] = [];
  /**
   * -1 while no page is selected.
   */
  select_idx = -1;
  area_name = '';

  setData(index: number, { name, list }: { name: string; list: readonly Area[] }): void {
    this.idx = index;
    this.server_list = list;
    this.area_name = name;
    this.title.text = name;
    this.arrow.active = false;
  }

  /**
   * The callback hears of a click that closes the group as well as of one that opens it.
   */
  onClickSelect(): void {
    this.isOpen = !this.isOpen;
    if (this.idx !== RECENT_GROUP) this.#showPages();
    this.#open(this.isOpen);
    this.selectCallback?.(this.idx);
  }

  setSelect(isSelected: boolean): void {
    this.img_normal.active = !isSelected;
    this.img_select.active = isSelected;
    this.title.color = titleColor(isSelected);
    this.isOpen = isSelected;
    this.#open(isSelected);
    if (isSelected) return;
    for (const page of this.item_list) page.setSelect(false);
    // Without this reset, setSubSelect would take the same page for already selected and leave it
    // unmarked next time.
    this.select_idx = -1;
  }

  setSubSelect(index: number): void {
    if (index === this.select_idx) return;
    this.select_idx = index;
    for (const [i, page] of this.item_list.entries()) page.setSelect(i === index);
  }

  /**
   * The recent group shows neither arrow nor pages, even while it is open.
   */
  #open(isOpen: boolean): void {
    const hasPages = this.idx !== RECENT_GROUP;
    this.arrow.active = isOpen && hasPages;
    this.sub_widget.active = isOpen && hasPages;
  }

  /** The newest areas come first and have the highest number. */
  #showPages(): void {
    // 23 areas make three pages of 10, 10 and 3, numbered 3, 2, 1 from the top.
    const count = Math.ceil(this.server_list.length / PAGE);
    // Pages of an earlier call are used again, and only those still lacking are made.
    for (let i = this.item_list.length; i < count; i++) this.item_list.push(this.#newPage());
    for (const [i, page] of this.item_list.entries()) {
      // Pages beyond the count are hidden, not destroyed, so that a longer list can bring them
      // back.
      page.node.active = i < count;
      const servers = this.server_list.slice(i * PAGE, (i + 1) * PAGE);
      page.setData(i, `${this.area_name.slice(0, 2)}${count - i}区`, servers);
    }
  }

  #newPage(): SubAreaItem {
    const node = instantiate(this.item_pref);
    this.sub_widget.addChild(node);
    const page = node.getComponent(SubAreaItem)!;
    page.selectCallback = index => this.setSubSelect(index);
    page.setSelect(false);
    return page;
  }
}
