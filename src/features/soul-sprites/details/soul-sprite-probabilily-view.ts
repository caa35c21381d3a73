import { refs } from '#engine/refs';
import { EquipBoxLvItem } from '#features/equipment/equip-box-lv-item';
import { sysData } from '#state/sys-data';
import { setBoxlvNumScale, WHOLE } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

/** How likely calls bring each quality, the best first. */
export class SoulSpriteProbabililyView extends ViewObject {
  content = refs(EquipBoxLvItem);

  override start(): void {
    const { sysSoulSprite, sysEquip } = sysData;
    const rows = [...sysSoulSprite.soulSpriteQualityRef].sort((a, b) => b.quality - a.quality);
    for (const [i, item] of this.content.entries()) {
      const quality = sysEquip.fingColorId(rows[i]?.quality ?? 0);
      // The chance of a quality stands in the row of the one below.
      const below = rows[i + 1];
      item.node.active = quality !== undefined && below !== undefined;
      if (quality && below) item.setData(setBoxlvNumScale(below.probability / WHOLE, 2), quality);
    }
  }
}
