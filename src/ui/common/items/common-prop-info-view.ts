/*
 * Explains an item and offers the ways to get or spend it that exist for it. `init` stores the id,
 * fills the texts and decides which buttons show; the click handlers then work from that stored
 * id. The handlers that lead to other places close this view first, while the preview opens with
 * this one left as it is.
 */
import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { ItemType } from '#state/public-def/items';
import { FASHION_SLOTS } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { placesFor, showPropSourceView } from '#state/utils';
import { RowList } from '../../kit/row-list';
import { ViewObject } from '../../views/view-object';
import type { ItemRecord } from '../../widgets/item-info';
import { PropItem } from '../../widgets/prop-item';
import { showContents } from './contents';
import { nameForPlayer } from './item-texts';

/** Of the dress book. */
const PREVIEW: string = 'view/roleSkinPreview';

/**
 * The preview is opened by its path, so this states the one method that `onClickLook` needs of it.
 */
interface Preview extends ViewObject {
  init(itemId: number, itemType: number): void;
}

/** What an item is, with the ways to get more of it and to spend it. */
export class CommonPropInfoView extends ViewObject {
  item = ref(PropItem);
  itemName = ref(Label);
  desc = ref(Label);
  /** What a box may hold. */
  srcCtent = ref(RowList);
  btnSource = ref(Node);
  btnJump = ref(Node);
  addShopNode = ref(Node);
  btnOk = ref(Node);
  /** Shows the hero with the fashion that the item unlocks. */
  btnLook = ref(Node);
  #itemId = 0;

  /** Without `hasWays` it explains only. */
  init(record: ItemRecord, hasWays = true): void {
    const { itemId } = record;
    // Comes first because `#price` below looks up the shop row by this id.
    this.#itemId = itemId;
    // Callers that only show what an item is give no amount.
    this.item.setData(record, record.amount > 0, false);
    const item = sysData.sysItem.getItemCfg(itemId);
    this.itemName.text = item ? nameForPlayer(item) : '';
    this.desc.text = item?.manual ?? '';
    showContents(this.srcCtent, item?.effectExtra);
    this.btnSource.active = hasWays && placesFor(itemId).length > 0;
    this.btnJump.active = hasWays && placesFor(itemId, false).length > 0;
    this.addShopNode.active = hasWays && !!this.#price;
    const [slot = 0] = item?.effect ?? [];
    // The first number of `effect` is the slot. An item without `effect` counts as slot 0.
    const isLook = item?.type === ItemType.ItemTypeFashion && FASHION_SLOTS.has(slot);
    // The button also needs the preview's prefab to be present in the bundle.
    this.btnLook.active = isLook && resources.has('prefab', PREVIEW);
    // Has to come last, since it reads the flags just set: the plain button shows only when none
    // of the three ways does. Without `hasWays` that is the case.
    this.btnOk.active = ![this.btnSource, this.btnJump, this.addShopNode].some(({ active }) => active);
  }

  onClickSource(): void {
    this.close();
    showPropSourceView(this.#itemId);
  }

  onClickJump(): void {
    this.close();
    showPropSourceView(this.#itemId, true, false);
  }

  onClickLook(): void {
    this.viewManage.open(PREVIEW, (view: Preview) => view.init(this.#itemId, ItemType.ItemTypeFashion));
  }

  onClickAddShop(): void {
    // Looked up again at the tap; if the shop no longer has a row with a quota, the view stays
    // open and nothing happens.
    const price = this.#price;
    if (!price) return;
    this.close();
    this.viewManage.open(DRD.viewObject.commonAddItem, view => view.init(price));
  }

  /**
   * A row whose quota is 0 or absent counts as no price, which hides the shop button.
   */
  get #price() {
    const row = sysData.sysShop?.findByIdItemPrice(this.#itemId);
    return row?.quota ? row : undefined;
  }
}
