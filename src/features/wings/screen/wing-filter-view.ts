/*
 * Shows one of three pages for narrowing a list of pieces and sends out the whole filter after
 * each choice. One filter object lives as long as the component, so a page opened again starts
 * from earlier choices. A choice is merged into that object, and a copy goes out as
 * UpdateWingFilter with the list named in the last initView, by which listeners tell whether it is
 * meant for them.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { CommonListView } from '#ui/common/controls/common-list-view';
import { RowList } from '#ui/kit/row-list';
import { SuitEffectDescItem, WingSuitItem } from '../cells/suit-items';
import { WingEquipPosName } from '../wing-lookup';
import { anyPiece, type FilterOf, type WingFilter } from './wing-filter';

/** What a page of the panel asks for. */
export const FilterPage = { suit: 1, quality: 2, attributes: 3 } as const;
export type FilterPage = (typeof FilterPage)[keyof typeof FilterPage];

/**
 * Keyed by the numbers of FilterPage; the Record type makes the compiler reject a page without a
 * title.
 */
const titles: Record<FilterPage, string> = { 1: '套装筛选', 2: '部位与品质', 3: '属性筛选' };
const ANY = '全部';

/** Narrows down a list of pieces. The list hears of each choice at once. */
export class WingFilterView extends Component {
  suit_node = ref(Node);
  quality_node = ref(Node);
  sort_node = ref(Node);
  title = ref(Label);
  content = ref(RowList);
  effectItem = ref(SuitEffectDescItem);
  /** Position and quality. */
  kinds = refs(CommonListView);
  mainList = ref(CommonListView);
  subList1 = ref(CommonListView);
  subList2 = ref(CommonListView);
  /**
   * Has to be a copy, since #choose writes into it and anyPiece is shared. The main view also sets
   * curPos here directly, without an event.
   */
  filter: WingFilter = { ...anyPiece };
  #list: FilterOf = 1;

  initView(page: FilterPage, list: FilterOf): void {
    this.#list = list;
    this.node.active = true;
    this.title.text = titles[page];
    this.suit_node.active = page === FilterPage.suit;
    this.quality_node.active = page === FilterPage.quality;
    this.sort_node.active = page === FilterPage.attributes;
    if (page === FilterPage.suit) this.#showSuits();
    else if (page === FilterPage.quality) this.#showKinds();
    else this.#showAttributes();
  }

  /**
   * Hiding is enough: each choice has already been sent when it was made.
   */
  onClickDone(): void {
    this.node.active = false;
  }

  onClickReset(): void {
    // anyPiece names every field, so merging it clears the whole filter and sends a single event.
    this.#choose({ ...anyPiece });
    for (const list of this.#lists) list.setData(list.data);
    this.#showSuits();
  }

  get #lists(): CommonListView[] {
    return [...this.kinds, this.mainList, this.subList1, this.subList2];
  }

  #choose(change: Partial<WingFilter>): void {
    Object.assign(this.filter, change);
    // Listeners get a copy because they may keep it, while this.filter goes on changing in place.
    overallEventTarget.emit('UpdateWingFilter', { ...this.filter }, this.#list);
  }

  /** A second tap on a suit lets all suits in again. */
  #showSuits(): void {
    const { curSuit } = this.filter;
    const { wingSuitRef } = sysData.sysWing;
    this.content.showRows(wingSuitRef, WingSuitItem, (cell, row, i) => {
      cell.setData(i, row, row.suitId === curSuit);
      cell.clickCallBack = (_, { suitId }) => {
        // With suit 3 chosen, a tap on 3 gives 0 and a tap on 5 gives 5. The current filter is
        // read at the time of the tap.
        this.#choose({ curSuit: suitId === this.filter.curSuit ? 0 : suitId });
        this.#showSuits();
      };
    });
    const chosen = wingSuitRef.find(({ suitId }) => suitId === curSuit);
    if (chosen) this.effectItem.setData(chosen.suitId, chosen.quality);
    else this.effectItem.onClose();
  }

  #showKinds(): void {
    const { sysWing } = sysData;
    // Sorted as numbers, since the default sort compares text and would put 10 before 9.
    const qualities = [...new Set([...sysWing.wingItemMap.values()].map(({ quality }) => quality))].sort(
      (a, b) => a - b,
    );
    const names = qualities.map(quality => sysWing.getWingQualityColorName(quality));
    const [positions, grades] = this.kinds;
    // Positions count from 1 and names from 0: curPos 3 marks index 2, and curPos 0 gives -1,
    // which shows the entry for any.
    this.#fill(positions!, WingEquipPosName, this.filter.curPos - 1, i => ({ curPos: i + 1 }));
    this.#fill(grades!, names, qualities.indexOf(this.filter.curQuality), i => ({
      curQuality: qualities[i] ?? 0,
    }));
  }

  #showAttributes(): void {
    const { sysWing, sysEquip } = sysData;
    const owned = playerData.wingData.getAllWingBagList().map(({ equip_id }) => equip_id);
    const mains = [...new Set(sysWing.masterAttrLibrary.map(({ attr }) => attr))];
    // Object keys are strings; without Number, indexOf below would never find the chosen
    // attribute.
    const subs = Object.keys(sysWing.getAllSubAttrByEquips(owned)).map(Number);
    const names = (attrs: readonly number[]) => attrs.map(attr => sysEquip.attrName(attr));
    const { curMainAttr, subAttr1, subAttr2 } = this.filter;
    this.#fill(this.mainList, names(mains), mains.indexOf(curMainAttr), i => ({
      curMainAttr: mains[i] ?? 0,
    }));
    // Both lists offer the same attributes. Choosing one attribute in both asks no more than
    // choosing it once.
    this.#fill(this.subList1, names(subs), subs.indexOf(subAttr1), i => ({ subAttr1: subs[i] ?? 0 }));
    this.#fill(this.subList2, names(subs), subs.indexOf(subAttr2), i => ({ subAttr2: subs[i] ?? 0 }));
  }

  /** The first entry stands for any; `chosen` is -1 for it. */
  #fill(
    list: CommonListView,
    names: readonly string[],
    chosen: number,
    changeOf: (index: number) => Partial<WingFilter>,
  ): void {
    list.setData([ANY, ...names], names[chosen] ?? ANY);
    // Takes off the entry for any: index 0 becomes -1, which the callers turn into 0, and index 1
    // becomes the first name.
    list.clickCallback = index => this.#choose(changeOf(index - 1));
    list.clickBtnCallback = () => {
      for (const other of this.#lists) if (other !== list) other.closeView();
    };
  }
}
