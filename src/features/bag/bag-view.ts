/*
 * Shows the player's items, holy equipment, soul stones and skill fragments in four tabs. onEnable
 * sets up the scroll lists and opens the first tab, and changeTab fills a list from the bag or
 * from the feature that keeps such items itself. Events of the bag either update a single cell or
 * rebuild the first tab, for which #slots remembers the cell of each item id. Destroying the view
 * clears the marks of new items.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { showRedPoint } from '#state/utils';
import type { XScrollContainer } from '#ui/lists/x-scroll-container';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem, type PropRecord } from '#ui/widgets/prop-item';
import { useHandler } from './item-use';
import { SoulStoneCell } from './slots';

/**
 * The numbers are positions in toggle_list and also what the tab buttons send as text, so their
 * order has to match the view.
 */
const Tab = { items: 0, holyEquip: 1, soulStones: 2, fragments: 3 } as const;
const FROM_BAG = 2;

/**
 * Kinds whose feature offers no list of its own give an empty one.
 */
const kept = (type: ItemType) => itemKind(type).kept?.() ?? [];

interface SoulStone {
  refId: number;
  refLv: number;
  refNum: number;
}

type Change = { id?: number; num?: number } | undefined;

/** A cell of the size that the bag shows. */
export class BagCell extends Component {
  item = ref(PropItem);
}

/** All that the player has, by kinds. */
export class BagView extends HalfFullScreenView {
  item = ref(Prefab);
  /**
   * May be missing from the view; the soul stone tab then fills no cells.
   */
  itemSoul = optional(Prefab);
  scrollV = ref(ScrollView);
  svSoul = ref(ScrollView);
  toggle_list = refs(Toggle);
  node_nogoods = ref(Node);
  curPage: number = Tab.items;
  scr: XScrollView | null = null;
  xSVSoul: XScrollView | null = null;
  /**
   * Keyed by item id, for the records of the list on show; it is emptied together with that list.
   */
  #slots = new Map<number, XScrollContainer<PropRecord>>();

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.setRedOther, this);
    overallEventTarget.on('RED_HOMEVIEW_OTHER', this.setRedOther, this);
    overallEventTarget.on('HolyEquipBagUpdate', this.updateCustomBag, this);
    overallEventTarget.on('CommonChooseItemChange', this.updateCustomBag, this);
    overallEventTarget.on('WingEquipBagUpdate', this.updateCustomBag, this);
    // The second listener for the same event: setRedOther renews the red point, this one the
    // cells.
    overallEventTarget.on('BagItemChange', this.updateCustomBag, this);
  }

  override onEnable(): void {
    this.setData();
  }

  override onDestroy(): void {
    // Once the bag has been looked at, nothing in it counts as new; the event then turns off the
    // red point outside.
    playerData.bag.bagNewItem = {};
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.BAG, red: false });
  }

  setData(): void {
    const { sysFuncOpen } = sysData;
    // onEnable can run more than once, so the wrappers are made the first time and kept. They have
    // to exist before changeTab fills a list.
    this.scr ??= new XScrollView(this.scrollV);
    this.xSVSoul ??= new XScrollView(this.svSoul);
    const { holyEquip, soulStones } = Tab;
    this.#tab(holyEquip).node.active = sysFuncOpen.IsOpenFunction(Functions.HOLY_EQUIPMENT);
    this.#tab(soulStones).node.active = sysFuncOpen.IsOpenFunction(Functions.SOUL_STONES);
    this.changeTab(Tab.items);
  }

  onClickTab(_event: unknown, data: string): void {
    this.changeTab(Number(data));
    this.scrollV.scrollToTop();
  }

  changeTab(index: number): void {
    this.curPage = index;
    this.#tab(index).checked = true;
    // Soul stones have a scroll view of their own with another cell, so exactly one of the two is
    // active.
    this.scrollV.node.active = index !== Tab.soulStones;
    this.svSoul.node.active = index === Tab.soulStones;
    // Items start with the best quality, fragments with the lowest.
    if (index === Tab.items) this.#showItems(itemsOf(false).sort(byQuality));
    if (index === Tab.fragments) this.#showItems(itemsOf(true).sort((a, b) => a.quality - b.quality));
    if (index === Tab.holyEquip) this.#showRecords(kept(ItemType.ItemTypeHolyEquip) as PropRecord[]);
    if (index === Tab.soulStones) this.#showSoulStones();
    this.setRedOther();
  }

  setRedOther(): void {
    showRedPoint(this.#tab(Tab.items).node, playerData.bag.redHasNewBagItem());
  }

  /** Only the first tab follows what happens while it is open. */
  updateCustomBag(change?: Change | number): void {
    if (this.curPage !== Tab.items) return;
    // An event without data does not say what changed, so the whole tab is built again.
    if (change === undefined) {
      this.changeTab(Tab.items);
      return;
    }
    // A bare number is no item change: it becomes id 0, for which there is normally no slot, and
    // is then ignored.
    const { id = 0, num = 0 } = typeof change === 'object' ? change : {};
    if (!this.#slots.has(id)) return;
    // While some are left, updating the one cell leaves the rest of the list alone. At 0 the item
    // has to vanish, which takes a rebuild.
    if (num > 0) this.updateItem({ id, num });
    else this.changeTab(Tab.items);
  }

  updateItem({ id, num }: { id: number; num: number }): void {
    const slot = this.#slots.get(id);
    if (!slot) return;
    // The amount is stored even if the cell is not built yet; fillCell reads it from the slot when
    // it is.
    slot.data.amount = num;
    if (slot.scrollItem) fillCell(slot);
  }

  #tab(index: number): Toggle {
    return this.toggle_list[index]!;
  }

  #showItems(rows: readonly ItemRow[]): void {
    const { bag } = playerData;
    this.#showRecords(rows.map(({ id }) => ({ itemId: id, amount: bag.getAmount(id) })));
  }

  #showRecords(records: readonly PropRecord[]): void {
    this.node_nogoods.active = records.length === 0;
    this.scr?.clear();
    // Old slots must go with the old cells, or a later change would be written to a cell of
    // another tab.
    this.#slots.clear();
    for (const record of records) {
      const slot = this.scr!.add<PropRecord>(this.item);
      slot.data = record;
      // Runs when the cell is made, so data is set on the slot before it.
      slot.initCallback = fillCell;
      this.#slots.set(record.itemId, slot);
    }
  }

  #showSoulStones(): void {
    const stones = kept(ItemType.ItemTypeGodEquipSoulRef) as SoulStone[];
    this.node_nogoods.active = stones.length === 0;
    if (!this.itemSoul) return;
    this.xSVSoul?.showRows(stones, this.itemSoul, SoulStoneCell, (cell, { refId, refLv, refNum }) =>
      cell.setData(refId, refLv, refNum, true),
    );
  }
}

function fillCell({ scrollItem, data }: XScrollContainer<PropRecord>): void {
  const cell = scrollItem?.getComponent(BagCell)?.item;
  // The cell gets a copy, so what it does to its data does not reach the record in the slot.
  cell?.setData({ ...data }, true, true, true, FROM_BAG);
  cell?.setClickHandler(useHandler(data));
}

function itemsOf(isFragment: boolean): ItemRow[] {
  const rows = playerData.bag.getBagItemList();
  // The comparison with isFragment splits the list in two: a fragment passes for true, everything
  // else for false, and no item shows up in both tabs.
  return rows.filter(({ type }) => (type === ItemType.ItemTypeSkillPiece) === isFragment);
}

function byQuality(a: ItemRow, b: ItemRow): number {
  // Quality 5 comes before 3. On a tie the difference is 0 and the lower showlevel comes first,
  // with a missing one counted as 0.
  return b.quality - a.quality || (a.showlevel ?? 0) - (b.showlevel ?? 0);
}
