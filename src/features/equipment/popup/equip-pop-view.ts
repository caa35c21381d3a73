import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { partOf } from '../equip-data';
import { EquipGemItem } from '../gems/equip-stone-item';
import { CompareCard } from './compare-card';
import { SuitPanel } from './slots';

/** Shows a piece that is worn, and leads to what its part is by itself. */
export class EquipPopView extends ViewObject {
  card = ref(CompareCard);
  strengthButton = ref(Node);
  lookButton = ref(Node);
  suit = optional(SuitPanel);
  gemRow = ref(Node);
  gems = refs(EquipGemItem);
  #part = 0;

  init(equip: EquipRecord): void {
    this.#part = partOf(equip);
    this.card.show(equip, '当前装备');
    // An unseen login brings new records of the same pieces.
    const isOwn = playerData.equip.getBuyType(this.#part)?.id === equip.id;
    this.strengthButton.active = isOwn && sysData.sysFuncOpen.IsOpenFunction(Functions.STRENGTHENING);
    // Only weapon, hat and robe show on the hero.
    this.lookButton.active = isOwn && this.#part <= SkinType.cloth;
    this.suit?.init(equip.equip_id ?? 0);
    this.#showGems(isOwn);
    showRedPoint(this.strengthButton, playerData.equipUpgrades.hasGemRed(this.#part));
  }

  /** Those that are inlaid in the part of the player's own piece. */
  #showGems(isOwn: boolean): void {
    const inlaid = (isOwn && playerData.equipUpgrades.getGemListByType(this.#part)) || [];
    const ids = inlaid.filter(id => id > 0);
    this.gemRow.active = ids.length > 0;
    for (const [i, gem] of this.gems.entries()) {
      const id = ids[i];
      gem.node.active = id !== undefined;
      if (id) gem.setData(id, this.#part);
    }
  }

  onclickLook(): void {
    this.close();
    this.viewManage.open('view/equipImageView', view => view.init(this.#part as SkinType));
  }

  onclickStrength(): void {
    this.close();
    sysData.sysFuncOpen.goHome(Functions.STRENGTHENING, this.#part);
  }
}
