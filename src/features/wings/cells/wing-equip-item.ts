import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { showPiece } from '../tips/open-tips';
import type { WingRecord } from '../values';
import { WingIconRotate } from '../wing-lookup';

/** Where the cell stands, which decides how much of the piece it tells. */
export const CellPlace = { list: 1, tips: 4, gift: 5 } as const;
export type CellPlace = (typeof CellPlace)[keyof typeof CellPlace];

/** Seconds. */
const LONG = 1;

/** One character for each position, as there is little room. */
export const WingSchemePosName = ['天', '地', '风', '火', '雷', '水'] as const;

/** A piece of wings, or a gift that becomes one, as a square. */
export class WingEquipItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  /** Holds the light of precious pieces. */
  iconTx = ref(Node);
  level = ref(Label);
  /** The suit and the position. */
  suit_name = ref(Label);
  /** The player has not looked at the piece yet. */
  new_tab = ref(Node);
  lock = ref(Node);
  puton_node = ref(Node);
  select = ref(Node);
  sData: WingRecord | null = null;
  selectCallBack: ((equipId: number, piece: WingRecord) => unknown) | null = null;
  /** Among others to choose from: a tap chooses the piece, a long press only explains it. */
  isChoice = false;
  #hasExplained = false;

  override onEnable(): void {
    this.node.on('touch-start', this.#press);
    this.node.on('touch-end', this.#release);
    this.node.on('touch-cancel', this.#release);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#press);
    this.node.off('touch-end', this.#release);
    this.node.off('touch-cancel', this.#release);
    this.#release();
  }

  #press = (): void => {
    this.#hasExplained = false;
    if (this.isChoice) this.scheduleOnce(this.#explain, LONG);
  };

  #release = (): void => this.unschedule(this.#explain);

  #explain = (): void => {
    if (!this.sData) return;
    this.#hasExplained = true;
    showPiece(this.sData);
  };

  setSData(piece: WingRecord, place: CellPlace): void {
    this.setData(piece, place);
  }

  setData(piece: WingRecord, place: CellPlace, _from = 1, isSelected = false): void {
    const row = sysData.sysWing.getWingEquipCfg(piece.equip_id);
    this.node.active = row !== undefined;
    if (!row) return;
    const { wingData } = playerData;
    const isListed = place === CellPlace.list;
    this.sData = piece;
    this.#draw(piece.equip_id, row.quality, WingIconRotate[row.type - 1]);
    this.level.text = piece.level > 0 ? `+${piece.level}` : '';
    const suit = sysData.sysWing.wingSuitRef.find(({ suitId }) => suitId === row.suitId);
    this.suit_name.text = isListed ? `${suit?.name ?? ''}${WingSchemePosName[row.type - 1]}` : '';
    this.new_tab.active = isListed && piece.state === 1;
    this.lock.active = piece.lock_status === 1;
    this.puton_node.active = isListed && wingData.getEquipedScheme(piece.id) > 0;
    this.setSelect(isSelected);
  }

  /** A gift, with how many the player has. */
  initItemData(piece: WingRecord): void {
    this.node.active = true;
    this.sData = piece;
    this.#draw(piece.equip_id, sysData.sysItem.getItemCfg(piece.equip_id)?.quality ?? 1);
    this.level.text = '';
    this.suit_name.text = `×${changeNumToK(playerData.bag.getAmount(piece.equip_id), 0)}`;
    for (const node of [this.new_tab, this.lock, this.puton_node, this.select]) node.active = false;
  }

  setSelect(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  onClickCell(): unknown {
    return !this.#hasExplained && this.sData && this.selectCallBack?.(this.sData.equip_id, this.sData);
  }

  #draw(itemId: number, quality: number, angle = 0): void {
    void setSprite(this.icon, DRD.icon.itemPath + (sysData.sysItem.getItemCfg(itemId)?.icon ?? ''));
    this.icon.node.angle = angle;
    const plate = sysData.sysEquip.fingColorId(quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    void playerData.wingData.loadWingQualitySpine(this.iconTx, quality);
  }
}
