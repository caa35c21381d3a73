import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Equip } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { partOf } from '../equip-data';
import { CompareCard } from './compare-card';

const { openid_100005: STRENGTHENING } = FunctionOpenId;

/** Shows a piece that is worn, and leads to what its part is by itself. */
export class EquipPopView extends ViewObject {
  card = ref(CompareCard);
  strengthButton = ref(Node);
  #part = 0;

  init(equip: Equip): void {
    this.#part = partOf(equip);
    this.card.show(equip, '当前装备');
    const isOwn = playerData.equip.getBuyType(this.#part) === equip;
    this.strengthButton.active = isOwn && sysData.sysFuncOpen.IsOpenFunction(STRENGTHENING);
    showRedPoint(this.strengthButton, playerData.equipUpgrades.hasGemRed(this.#part));
  }

  onclickStrength(): void {
    this.close();
    sysData.sysFuncOpen.goHome(STRENGTHENING, this.#part);
  }
}
