import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Equip } from '#messages/records/equipment';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** One of several drops that wait. */
export class EquipItemAny extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  lv = ref(Label);
  /** Better than what is worn, or not. */
  yes = ref(Node);
  no = ref(Node);
  used = ref(Node);
  data: Equip | null = null;
  selectCallBack: ((id: number) => void) | null = null;

  init(equip: Equip, isBetter: boolean, shownId: number): void {
    const { sysEquip } = sysData;
    this.data = equip;
    const look = sysEquip.getAttrSkinData(equip);
    const quality = sysEquip.fingColorId(equip.quality ?? 0);
    if (look) void setSprite(this.icon, DRD.icon.equipIcon + look.icon, this);
    if (quality) void setSprite(this.bg, DRD.icon.equipQuality + quality.bottom, this);
    this.lv.text = `Lv.${equip.level ?? 1}`;
    this.setCp(isBetter);
    this.setused(shownId);
  }

  setCp(isBetter: boolean): void {
    this.yes.active = isBetter;
    this.no.active = !isBetter;
  }

  setused(shownId: number): void {
    this.used.active = this.data?.id === shownId;
  }

  onclickItem(): void {
    if (this.data?.id) this.selectCallBack?.(this.data.id);
  }
}
