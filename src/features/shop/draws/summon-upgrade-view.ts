import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { setBoxlvNumScale } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import type { DrawType } from '../sys-shop';

/** How likely a quality was, and is now. */
export class SummonUpgradeItem extends Component {
  /** Set in the markup. */
  quality = 1;
  name = ref(Label);
  curLb = ref(Label);
  nextLb = ref(Label);

  override onLoad(): void {
    const { colour = '', skillName = '' } = sysData.sysEquip.fingColorId(this.quality) ?? {};
    this.name.text = skillName;
    this.name.color = colour;
  }

  setData(before: number, after: number): void {
    this.curLb.text = setBoxlvNumScale(before, 4);
    this.nextLb.text = setBoxlvNumScale(after, 4);
  }
}

/** Draws have risen to a level, and bring better things. */
export class SummonUpgradeView extends ViewObject {
  level = ref(Label);
  upgradeItem = refs(SummonUpgradeItem);
  type: DrawType = 1;
  lv = 1;

  initData(type: DrawType, lv: number): void {
    this.type = type;
    this.lv = lv;
    if (this.node.activeInScene) this.onEnable();
  }

  override onEnable(): void {
    const { type, lv } = this;
    this.level.text = `LV.${lv}`;
    if (lv <= 1) return;
    const [before, now] = [lv - 1, lv].map(level => sysData.sysShop.getShares(type, level));
    for (const [i, row] of this.upgradeItem.entries()) {
      row.node.active = (now![i] ?? 0) > 0;
      row.setData(before![i] ?? 0, now![i] ?? 0);
    }
  }
}
