import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { QualityFrame } from '#ui/widgets/quality-frame';
import { partOf } from './equip-data';
import { drawPiece } from './piece-picture';

/** From this quality on, a light turns behind a piece. */
const FIRST_SHINING = 8;

/** A piece of equipment as a square, or the empty place for one. */
export class EquipItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  lv = ref(Label);
  strLevel = ref(Label);
  select = ref(Node);
  /** A cover over places without a piece. */
  gray1 = ref(Node);
  /** On an empty place. */
  partName = ref(Label);
  qualityAni = ref(QualityFrame);
  /** Of the hero, where the cell is the place for one of his. */
  part = 0;
  equipdata: EquipRecord | null = null;
  selectCallBack: ((equip: EquipRecord) => void) | null = null;
  /** For `setSprite`. */
  data: EquipRecord | null = null;
  #roleId = 0;

  /** The strengthening level belongs to the part, and shows with `hasStrength`. */
  init(equip: EquipRecord, _unused?: null, hasStrength = false): void {
    this.#show(equip);
    this.setUpgradeLv(hasStrength ? (playerData.equipUpgrades.getUpgradeLvByType(partOf(equip)) ?? 0) : 0);
  }

  setStrengthData(equip: EquipRecord, _unused?: null, isSelected = false): void {
    this.init(equip, null, true);
    this.setSelect(isSelected);
  }

  /** Nothing is worn on the part. */
  setNoneLevel(): void {
    this.equipdata = null;
    this.data = null;
    this.icon.node.active = false;
    this.lv.text = '';
    this.strLevel.text = '';
    this.gray1.active = true;
    this.partName.text = sysData.sysEquip.findByRefIdRartRef(this.part)?.typeName ?? '';
    this.qualityAni.node.active = false;
  }

  setUpgradeLv(level: number): void {
    this.strLevel.text = level > 0 ? `+${level}` : '';
  }

  setSelect(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  /** From now on the cell shows pieces of another player. */
  setOthers({ role_type = 0 }: { role_type?: number } = {}): void {
    this.#roleId = role_type;
  }

  initOther(equip: EquipRecord, showInfo: { role_type?: number }): void {
    this.setOthers(showInfo);
    this.init(equip);
  }

  /** The piece has just been put on. */
  playAni(): void {
    tween(this.node).to(0.12, { scale: 1.2 }, 'quadOut').to(0.2, { scale: 1 }).start();
  }

  onclickItem(): void {
    if (this.equipdata) this.selectCallBack?.(this.equipdata);
    else if (this.part && !this.#roleId) viewManage.showTips(`开宝箱就能找到${this.partName.text}`);
  }

  #show(equip: EquipRecord): void {
    const { quality = 0 } = equip;
    this.equipdata = equip;
    this.data = equip;
    this.gray1.active = false;
    this.partName.text = '';
    this.icon.node.active = true;
    this.lv.text = `${equip.level ?? 1}`;
    drawPiece(equip, this.icon, this.bg, this, this.#roleId || undefined);
    const isShining = quality >= FIRST_SHINING;
    this.qualityAni.node.active = isShining;
    if (isShining) this.qualityAni.play(sysData.sysEquip.fingColorId(quality)?.icon ?? '');
  }
}
