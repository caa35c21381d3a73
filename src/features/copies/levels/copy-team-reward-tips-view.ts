/*
 * Fills a tips window from the first special reward of a level, with name, colours and quality
 * taken from the item's table row.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { qualities } from '#ui/theme';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import type { CopyLevelRow } from '../rows';

/** Explains the special reward of a level. */
export class CopyTeamRewardTipsView extends ViewObject {
  comItem = ref(PropItem);
  txtName = ref(Label);
  txtDesc = ref(Label);
  txtQuality = ref(Label);
  iconQuality = ref(Sprite);

  setData(row: CopyLevelRow): void {
    // Without a special reward the id is 0, and the lookup decides: if no item is found, the cell
    // is hidden and the texts stay untouched.
    const [itemId, amount] = row.SPReward?.[0] ?? [0, 0];
    const item = sysData.sysItem.getItemCfg(itemId);
    this.comItem.node.active = !!item;
    if (!item) return;
    // Quality counts from 1, so 1 reads qualities[0]; one outside the list falls back to that
    // entry too.
    const look = qualities[item.quality - 1] ?? qualities[0];
    this.comItem.setData({ itemId, amount });
    this.txtName.text = item.name;
    this.txtName.color = look.text;
    this.txtDesc.text = `第${row.level}层开始掉落此道具`;
    this.txtQuality.text = sysData.sysEquip.fingColorId(item.quality)?.name ?? '';
    this.iconQuality.color = look.plate[1];
  }
}
