import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { partOf } from '../equip-data';

/** For a part on which something is worn; without one, for the first that there is. */
export function openStrengthening(part = 0): void {
  const { equip } = playerData;
  const piece = equip.getBuyType(part) ?? equip.getEquipSlot1()[0];
  if (!piece) {
    viewManage.showTips('先穿上一件装备吧');
    return;
  }
  viewManage.shortLoad('view/equip/strengthening/equip_strength', view => {
    view.show();
    view.initView(partOf(piece));
  });
}
