/*
 * Turns owned gift items into wing pieces. The chooser reads the item's type and shows one of two
 * ways: a list of finished pieces, or a position followed by four sub-attributes that depend on
 * each other. Both ways keep the chosen piece id in the same field and check the bag again before
 * they go on. The custom way first hands its choice to a confirming dialog, which sends the
 * request itself and reports back through a callback, so that both views can close. Both replies
 * are booked by one helper.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, getQualityColorHex, revealNum } from '#state/utils';
import { CommonListView } from '#ui/common/controls/common-list-view';
import { CommonNumberInput } from '#ui/common/quantity/common-number-input';
import { closeOnceSpent } from '#ui/common/quantity/owned-item-view';
import { RowList } from '#ui/kit/row-list';
import { OcclusionView } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { SuitEffectDescItem } from '../cells/suit-items';
import { CellPlace, WingEquipItem } from '../cells/wing-equip-item';
import { plainPiece, type WingRecord } from '../values';
import { WingEquipPosName } from '../wing-lookup';

/** A sub-attribute on offer, and its library. */
type Offer = readonly [attr: number, value: number, library: number];

/** So many sub-attributes has a piece of the player's own making. */
const CHOICES = 4;

/** Otherwise the player hears when it will be. */
const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(Functions.WINGS, true);

const textOf = ([attr, value]: Offer) => `${sysData.sysEquip.attrName(attr)}+${revealNum(attr, value)}`;

function storeOpened({ costList, rewards }: ReplyOf<'connector.wingHandler.onSelectWingEquip'>): void {
  playerData.bag.showCommonReward(rewards);
  void playerData.bag.resultData(costList);
  // The cost update is not awaited, so listeners are told without waiting for it to finish.
  overallEventTarget.emit('WingEquipBagUpdate', EquipButton.Wing);
}

/** A piece that a gift can become. */
export class WingEquipChooseItem extends Component {
  wingEquip = ref(WingEquipItem);
  select = ref(Node);
  txtName = ref(Label);
  equip_id = 0;
  selectCallBack: ((equipId: number) => void) | null = null;

  setItemData(piece: WingRecord, equipId: number): void {
    this.equip_id = equipId;
    this.wingEquip.setData(piece, CellPlace.gift, 2);
    this.wingEquip.isChoice = true;
    this.wingEquip.selectCallBack = () => this.onClickCell();
    const item = sysData.sysItem.getItemCfg(equipId);
    this.txtName.text = item?.name ?? '';
    this.txtName.color = `#${getQualityColorHex(item?.quality ?? 1)}`;
  }

  setSelect(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  onClickCell(): void {
    this.selectCallBack?.(this.equip_id);
  }
}

/** Opens gifts: the player chooses one of their pieces, or makes one of his own. */
export class WingEquipChooseView extends OcclusionView {
  random = ref(Node);
  custom = ref(Node);
  propItem = ref(PropItem);
  txtName = ref(Label);
  ownNum = ref(Label);
  /** Positions of a piece of his own. */
  listView1 = ref(CommonListView);
  mainVal = ref(RichText);
  /** Its sub-attributes. */
  subList1 = ref(CommonListView);
  subList2 = ref(CommonListView);
  subList3 = ref(CommonListView);
  subList4 = ref(CommonListView);
  /** What its suit does. */
  suit = ref(SuitEffectDescItem);
  numberInput = ref(CommonNumberInput);
  content = ref(RowList);
  itemId = 0;
  /** The pieces of the gift. */
  items: readonly number[] = [];
  equip_id = 0;
  /**
   * Index i belongs to sub-list i. The array can be shorter than four or have a gap when the
   * offers run out.
   */
  readonly selectAttrs: Offer[] = [];
  #offers: readonly Offer[] = [];

  initView(itemId: number): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    const isCustom = item?.type === ItemType.ItemTypeWingGift2;
    if (!item || !(isCustom || item.type === ItemType.ItemTypeWingGift1)) {
      for (const node of [this.propItem.node, this.random, this.custom]) node.active = false;
      // Leaves itemId as it was, 0 in a new view, and with 0 both choose methods return at once.
      return;
    }
    const owned = playerData.bag.getAmount(itemId);
    closeOnceSpent(this, itemId);
    this.itemId = itemId;
    this.items = item.effect ?? [];
    this.txtName.text = item.name;
    this.txtName.color = `#${getQualityColorHex(item.quality)}`;
    this.numberInput.initData(owned);
    this.ownNum.text = `拥有：${changeNumToK(owned, 0)}`;
    this.propItem.setData({ itemId, amount: 0 }, false, false);
    this.custom.active = isCustom;
    this.random.active = !isCustom;
    if (isCustom) this.#showPositions();
    else this.#showPieces();
  }

  // One of its pieces

  #showPieces(): void {
    // A click stores the id and shows the rows again, which moves the mark: only cells whose id
    // equals equip_id are selected. The field starts at 0, so a new view marks no piece.
    this.content.showRows(this.items, WingEquipChooseItem, (cell, equipId) => {
      cell.setItemData(plainPiece(equipId), equipId);
      cell.setSelect(equipId === this.equip_id);
      cell.selectCallBack = chosen => {
        this.equip_id = chosen;
        this.#showPieces();
      };
    });
  }

  async onRandomChoose(): Promise<void> {
    const { itemId, equip_id: equipId } = this;
    const num = this.numberInput.getNum();
    if (!itemId || !isOpen()) return;
    if (playerData.bag.getAmount(itemId) <= 0) this.viewManage.showTips('道具不足');
    else if (num <= 0) this.viewManage.showTips('请输入数量');
    else if (!equipId) this.viewManage.showTips('请选择羽翼');
    else {
      const body = { itemId, num, equipId };
      const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onSelectWingEquip, body);
      if (!reply) return;
      storeOpened(reply);
      // The view can be closed while the request runs; the reply is stored in either case.
      if (this.valid) this.close();
    }
  }

  // One of his own

  get #subLists(): CommonListView[] {
    return [this.subList1, this.subList2, this.subList3, this.subList4];
  }

  #showPositions(): void {
    const lists = [this.listView1, ...this.#subLists];
    // A click on the button of one list closes the other four, so two of them are not left open
    // together.
    for (const list of lists)
      list.clickBtnCallback = () => {
        for (const other of lists) if (other !== list) other.closeView();
      };
    this.listView1.setData(WingEquipPosName);
    this.listView1.clickCallback = index => this.#choosePosition(index);
    // The first position may have no piece.
    this.suit.onClose();
    this.#choosePosition(0);
  }

  #choosePosition(index: number): void {
    const { sysWing, sysEquip } = sysData;
    // Position names and piece ids run side by side: index 2 is the third name and takes the third
    // id. A missing id becomes 0, and without a row or main attribute nothing below is set.
    const row = sysWing.getWingEquipCfg(this.items[index] ?? 0);
    const main = row && sysWing.getMainAttrByLibId(row.mainAttr);
    if (!row || !main) return;
    this.equip_id = row.id;
    this.suit.setData(row.suitId, row.quality);
    const value = revealNum(main.attr, main.value);
    this.mainVal.text = `<b>${sysEquip.attrName(main.attr)} <color=#188604>+${value}</color></b>`;
    this.#offers = sysWing.getRarityMaxAttrList(row.subAttri);
    // Another position has its own offers, so all four choices start again from the first list.
    this.#offerFrom(0);
  }

  /** Each list offers what the ones before it have left; its first entry is chosen at once. */
  #offerFrom(start: number): void {
    for (const [i, list] of this.#subLists.entries()) {
      if (i < start) continue;
      // Cuts off the choice of this list and of those after it. A pick in the second list starts
      // the next run at 2: length 2 keeps the first two choices, and the third and fourth are
      // chosen anew.
      this.selectAttrs.length = i;
      const taken = this.selectAttrs.map(([attr]) => attr);
      // Compares attributes, not libraries: two offers with the same attribute exclude each other.
      const left = this.#offers.filter(([attr]) => !taken.includes(attr));
      list.setData(left.map(textOf));
      // Holds on to the offers left in this run, the same rows the list was just given, so the
      // index fits.
      list.clickCallback = index => {
        this.selectAttrs[i] = left[index]!;
        this.#offerFrom(i + 1);
      };
      // With nothing left the slot stays empty, and onCustomChoose asks for it.
      if (left[0]) this.selectAttrs[i] = left[0];
    }
  }

  onCustomChoose(): void {
    const { itemId, equip_id: equipId, selectAttrs } = this;
    if (!itemId || !isOpen()) return;
    // Tries indexes 0 to 3, since the array itself can be shorter. Offers with three different
    // attributes fill 0, 1 and 2, so missing is 3 and the tip asks for number 4.
    const missing = Array.from({ length: CHOICES }, (_, i) => i).find(i => !selectAttrs[i]);
    if (playerData.bag.getAmount(itemId) <= 0) this.viewManage.showTips('道具不足');
    else if (!equipId) this.viewManage.showTips('请选择羽翼部位');
    else if (missing !== undefined) this.viewManage.showTips(`请选择羽翼副属性${missing + 1}`);
    else
      this.viewManage.shortLoad(DRD.viewObject.wingCustomChooseTips, view => {
        view.show();
        // The attributes are copied because #offerFrom changes selectAttrs in place, and the
        // dialog must send what it showed.
        view.initView({ itemId, equipId, attrs: [...selectAttrs] }, isDone => {
          if (isDone && this.valid) this.close();
        });
      });
  }
}

/** What the player wants a gift to become. */
export interface CustomChoice {
  itemId: number;
  equipId: number;
  attrs: readonly Offer[];
}

/** Asks once more before a gift becomes the player's own piece. */
export class WingCustomChooseTips extends OcclusionView {
  txtPos = ref(RichText);
  attrs = refs(Label);
  info: CustomChoice | null = null;
  clickCallBack: (isDone: boolean) => void = () => {};

  initView(info: CustomChoice, answer: (isDone: boolean) => void): void {
    // Stored before the row is looked up, so that cancelling answers even when there is no row.
    this.clickCallBack = answer;
    const row = sysData.sysWing.getWingEquipCfg(info.equipId);
    // The info stays null in a new dialog, and onClickChoose then does nothing.
    if (!row) return;
    closeOnceSpent(this, info.itemId);
    this.info = info;
    const position = WingEquipPosName[row.type - 1];
    this.txtPos.text = `确定要选择的是部位<b><color=#f74343>【${position}】</color></b>`;
    for (const [i, [attr, value]] of info.attrs.entries())
      this.attrs[i]!.text = `【${sysData.sysEquip.attrName(attr)} +${revealNum(attr, value)}】`;
  }

  onClickCancel(): void {
    this.clickCallBack(false);
    this.close();
  }

  async onClickChoose(): Promise<void> {
    if (!this.info) return;
    const { itemId, equipId, attrs } = this.info;
    // Only the library ids go out, in the order of choice: the triple [5, 300, 12] sends 12.
    const body = { itemId, equipId, attr: attrs.map(([, , library]) => library) };
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onCustomWingEquipType, body);
    // Without a reply the dialog stays open and the chooser hears nothing, so the player can press
    // again or cancel.
    if (!reply) return;
    storeOpened(reply);
    this.clickCallBack(true);
    if (this.valid) this.close();
  }
}
