/*
 * Lists the items that match a search and adds the chosen ones in the amount typed, or hands their
 * ids to another view. The choice lives in a set in the main view, not in the rows, so it outlasts
 * a new search and also covers items that are no longer listed. A row reports each click through
 * its callback and gets its mark back from the set whenever it is drawn.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { sysData } from '#state/sys-data';
import { dateTime, getSecond, getServerOpenDay } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { addItems } from './gm-view';

/** All items of the game, to be chosen from and added. */
export class GMMainView extends ViewObject {
  server_time = ref(Label);
  txt_days = ref(Label);
  prop_node = ref(Node);
  scr = ref(ScrollView);
  prop_item = ref(Prefab);
  searchBox = ref(EditBox);
  numBox = ref(EditBox);
  /** In place of the list when no item has such a name. */
  other_node = ref(Node);
  readonly #chosen = new Set<number>();
  #list: XScrollView | null = null;

  override start(): void {
    this.schedule(this.#showTime, 1);
    // Fills the labels at once instead of waiting a second for the first tick.
    this.#showTime();
    this.onSearch();
  }

  #showTime = (): void => {
    this.server_time.text = dateTime(getSecond() * 1000);
    this.txt_days.text = `开服第${getServerOpenDay()}天`;
  };

  /** By a part of the name, or the beginning of the id. */
  onSearch(): void {
    const wanted = this.searchBox.text.trim();
    // An empty search matches everything, since each string includes and starts with the empty
    // one. "12" finds the ids 12 and 1204 but not 312, unless that item has "12" in its name.
    const items = sysData.sysItem
      .getAllItems()
      .filter(({ id, name }) => name.includes(wanted) || String(id).startsWith(wanted));
    this.prop_node.active = items.length > 0;
    this.other_node.active = items.length === 0;
    // Made at the first search and kept, so later searches fill the same list.
    this.#list ??= new XScrollView(this.scr);
    this.#list.showRows(items, this.prop_item, GMItem, (row, { id, name }) => {
      row.selectCallBack = this.#choose;
      row.setData(id, name, this.#chosen.has(id));
    });
    this.scr.scrollToTop();
  }

  /**
   * An arrow function, so that `this` stays the main view although a row calls it as its own
   * selectCallBack.
   */
  #choose = (itemId: number, isSelected: boolean): void => {
    if (isSelected) this.#chosen.add(itemId);
    else this.#chosen.delete(itemId);
  };

  async onclickAdd(): Promise<void> {
    if (this.#chosen.size === 0) viewManage.showTips('请先选择道具');
    // An empty box counts as 1; Number would turn the empty text into 0.
    await addItems([...this.#chosen], Number(this.numBox.text || '1'));
  }

  onclickById(): void {
    viewManage.open('view/gm/add_item', view => {
      // Gets a copy of the ids, so choices made later do not change the other view's list.
      view.poplist = [...this.#chosen];
    });
  }
}

export class GMItem extends Component {
  txt_id = ref(Label);
  txt_name = ref(Label);
  select = ref(Node);
  itemID = 0;
  isSelect = false;
  selectCallBack: ((itemID: number, isSelect: boolean) => void) | null = null;

  /**
   * Marks the row without calling selectCallBack, so that drawing an item already chosen does not
   * count as a click.
   */
  setData(id: number, name: string, selected = false): void {
    this.itemID = id;
    this.txt_id.text = String(id);
    this.txt_name.text = name;
    this.#mark(selected);
  }

  onClick(): void {
    // Flips the mark first, so the callback hears the new state: a click on an unmarked row
    // reports true.
    this.#mark(!this.isSelect);
    this.selectCallBack?.(this.itemID, this.isSelect);
  }

  #mark(isSelected: boolean): void {
    this.isSelect = isSelected;
    this.select.active = isSelected;
  }
}
