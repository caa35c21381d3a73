/*
 * Compares the odds of the level just reached with those of the level before, one row for each
 * quality. `initData` takes type and level, and `onEnable` does the drawing, whichever of the two
 * happens last.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { type DrawType, shareText } from '../sys-shop';

/** How likely a quality was, and is now. */
export class SummonUpgradeItem extends Component {
  name = ref(Label);
  curLb = ref(Label);
  nextLb = ref(Label);

  showQuality(quality: number): void {
    const { colour = '', skillName = '' } = sysData.sysEquip.fingColorId(quality) ?? {};
    this.name.text = skillName;
    this.name.color = colour;
  }

  setData(before: number, after: number): void {
    this.curLb.text = shareText(before);
    this.nextLb.text = shareText(after);
  }
}

/** Draws have risen to a level, and bring better things. */
export class SummonUpgradeView extends ViewObject {
  level = ref(Label);
  upgradeItem = ref(RowList);
  type: DrawType = 1;
  lv = 1;

  initData(type: DrawType, lv: number): void {
    this.type = type;
    this.lv = lv;
    // A view that is already on screen is not enabled again, so it has to be redrawn by hand.
    if (this.node.activeInScene) this.onEnable();
  }

  override onEnable(): void {
    const { type, lv } = this;
    this.level.text = `LV.${lv}`;
    // Level 1 has no level before it to compare with, so no rows are filled.
    if (lv <= 1) return;
    const { sysShop } = sysData;
    const before = sysShop.getShares(type, lv - 1);
    this.upgradeItem.showRows(sysShop.getShares(type, lv), SummonUpgradeItem, (row, share, i) => {
      row.showQuality(i + 1);
      // A quality that the level before did not list counts as a share of 0.
      row.setData(before[i] ?? 0, share);
    });
  }
}
