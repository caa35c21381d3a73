import { SpriteFrame } from '#engine/asset';
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { ItemType } from '#state/public-def/items';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { changeNumToK, setSprite, showRedPoint } from '#state/utils';
import { itemPicture } from './item-icon';
import { type ItemEntry, type ItemRecord, recordOf, showItemInfo } from './item-info';
import { QualityFrame } from './quality-frame';

export interface PropRecord extends ItemRecord {
  /** Of the list that the record comes from. */
  id?: number;
  /** 0 to 6, see `flagStrs`. */
  flagType?: number;
  /** In place of the text that the flag usually has. */
  flagStr?: string;
  /** The one piece of holy equipment that the cell stands for. */
  holyData?: unknown;
}

/** Where a cell is shown. */
const FROM_BAG = 2;

/** Light around precious items, by quality. */
export const typeToAniName: Record<number, string> = {
  4: '01',
  5: '02',
  6: '03',
  7: '04',
  8: '05',
  9: '06',
  10: '06',
  11: '06',
};

const PIECES: ReadonlySet<number> = new Set([
  ItemType.ItemTypePiece,
  ItemType.ItemTypeCollectionPiece,
  ItemType.ItemTypeSkillPiece,
]);

type CellCallback = (cell: Node, id: number | undefined, index: number) => void;

/** An item as a square: its picture on the frame of its quality, its count and its marks. */
export class PropItem extends Component {
  bg = ref(Sprite);
  icon1 = ref(Sprite);
  num = ref(Label);
  /** Claimed, owned or chosen. */
  got = ref(Node);
  /** Holds the light of precious items. */
  ani = ref(Node);
  /** A cover over what cannot be had. */
  gray = ref(Node);
  lock = ref(Node);
  /** A ribbon over a corner, with its picture by the kind of flag. */
  tab = ref(Node);
  flagIcon = ref(Sprite);
  flagTxt = ref(Label);
  flagPictures = refs(SpriteFrame);
  /** The frame of an empty place. */
  icon_sui = ref(Node);
  newItem = ref(Node);
  /** Holy equipment: light of its quality, sign and light of its rarity. */
  szAni = ref(Node);
  szTab = ref(Sprite);
  szTabAni = ref(Node);

  isTouch = true;
  needNum = true;
  needCheckNew = false;
  from = 1;
  data: PropRecord | null = null;
  /** For the owner's click handler. */
  clickData: unknown = null;
  /** Set before the cell is filled, it keeps the cell still. */
  closeAllAni = false;
  /** In place of telling what the item is. */
  clickHandler: ((cell: PropItem) => unknown) | null = null;
  readonly flagStrs = ['', '基础', '额外', '翻牌', '翻牌', '组队', '代金卷'];
  #isLoadingAni = false;

  /** Sets all that the cell shows. `from` is 2 in the bag. */
  setData(
    entry: PropRecord | ItemEntry,
    needNum = true,
    isTouch = true,
    needCheckNew = false,
    from = 1,
  ): void {
    const shown = this.data && sysData.sysItem.getItemCfg(this.data.itemId);
    const record: PropRecord = recordOf(entry);
    this.data = record;
    this.needNum = needNum;
    this.isTouch = isTouch;
    this.needCheckNew = needCheckNew;
    this.from = from;
    const item = sysData.sysItem.getItemCfg(record.itemId);
    // Until the picture is there, the last item's, or that of the markup, must not stand for this one.
    if (shown?.icon !== item?.icon) this.icon1.frame = null;
    const frame = item && sysData.sysEquip?.fingColorId(item.quality)?.bottom;
    this.icon1.node.active = !!item;
    if (item) void setSprite(this.icon1, itemPicture(item), this);
    if (frame) void setSprite(this.bg, DRD.icon.equipQuality + frame, this);
    this.num.node.active = needNum;
    this.num.text = changeNumToK(record.amount, 1);
    for (const mark of [this.got, this.gray, this.lock, this.szAni, this.szTab.node, this.szTabAni]) {
      mark.active = false;
    }
    this.icon_sui.active = !!item && PIECES.has(item.type);
    const isChecked = !!item && needCheckNew && from === FROM_BAG;
    this.newItem.active = isChecked && !!playerData.bag?.bagCheckRed(item);
    const { flagType = 0, flagStr } = record;
    this.tab.active = flagType > 0;
    if (flagType > 0) this.setFlagStr(flagType, flagStr || (this.flagStrs[flagType] ?? ''));
    this.setGrayIcon(false);
    this.ani.active = !!item && item.quality in typeToAniName;
    if (item && this.ani.active) void this.loadAni(item);
    this.reflushHolySpine();
  }

  getData(): PropRecord | null {
    return this.data;
  }

  /** Without one, a tap shows what the item is. */
  setClickHandler(handler: ((cell: PropItem) => void) | null): void {
    this.clickHandler = handler;
  }

  onClickTips(_event?: unknown): unknown {
    if (this.clickHandler) return this.clickHandler(this);
    if (this.isTouch) this.showPropInfo();
    return undefined;
  }

  showPropInfo(): void {
    if (this.data) showItemInfo(this.data);
  }

  setGetIcon(isShown: boolean): void {
    this.got.active = isShown;
  }

  setLockIcon(isShown: boolean): void {
    this.lock.active = isShown;
  }

  setGrayIcon(isGrey: boolean): void {
    this.icon1.grey = isGrey;
    this.bg.grey = isGrey;
  }

  showRed(isShown: boolean): void {
    showRedPoint(this.node, isShown);
  }

  /** The caller shows the ribbon `tab` itself. */
  setFlagStr(kind: number, text: string): void {
    this.flagTxt.text = text;
    this.flagIcon.frame = this.flagPictures[kind - 1] ?? this.flagPictures[0]!;
  }

  /** The light is loaded once; afterwards it only changes. Other qualities keep what plays. */
  async loadAni({ quality }: Pick<ItemRow, 'quality'>): Promise<void> {
    const light = this.ani.getComponentInChildren(QualityFrame);
    const name = typeToAniName[quality];
    if (light) {
      if (name) light.play(name);
      return;
    }
    if (this.closeAllAni || this.#isLoadingAni) return;
    this.#isLoadingAni = true;
    const prefab = await resources.load('prefab', 'view/home/common/biankuang');
    this.#isLoadingAni = false;
    if (prefab instanceof Error) {
      CCError('item cell:', prefab);
      return;
    }
    if (this.ani.ending) return;
    const node = instanceOf(prefab);
    this.ani.addChild(node);
    // The cell may show another item by now.
    const item = this.data && sysData.sysItem.getItemCfg(this.data.itemId);
    void this.loadAni(item ?? { quality });
  }

  reflushHolySpine(): void {
    const item = this.data && sysData.sysItem.getItemCfg(this.data.itemId);
    if (item) itemKind(item.type).adorn?.(this, item);
  }

  /** Makes the children of the parent a cell for each record; no records change nothing. */
  static showItems(
    parent: Node,
    records: readonly (PropRecord | ItemEntry)[] | null | undefined,
    needNum = true,
    isTouch = true,
    callback: CellCallback | null = null,
  ): void {
    if (!records?.length) return;
    const fill = (cell: Node, index: number) => {
      const record: PropRecord = recordOf(records[index]!);
      cell.getComponent(PropItem)?.setData(record, needNum, isTouch);
      callback?.(cell, record.id, index);
    };
    const isWanted = beginLoad(parent);
    for (const cell of parent.children.slice(records.length)) cell.destroy();
    for (const [index, cell] of [...parent.children].entries()) fill(cell, index);
    const missing = records.length - parent.children.length;
    for (let i = 0; i < missing; i++) {
      void addCell(parent, isWanted, cell => fill(cell, cell.siblingIndex));
    }
  }

  static createItem(parent: Node, callback: (cell: Node) => void): void {
    void addCell(parent, () => true, callback);
  }
}

async function addCell(parent: Node, isWanted: () => boolean, callback: (cell: Node) => void): Promise<void> {
  const prefab = await resources.load('prefab', 'view/home/common/prop_item');
  if (prefab instanceof Error) {
    CCError('item cell:', prefab);
    return;
  }
  if (parent.ending || !isWanted()) return;
  const cell = instanceOf(prefab);
  parent.addChild(cell);
  callback(cell);
}
