import type { Sprite } from '#engine/ui/sprite';
import type { EquipRecord } from '#messages/records/equipment';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** Draws a piece, as the career wears it, on the plate of its quality. The owner is that of `setSprite`. */
export function drawPiece(
  equip: EquipRecord,
  icon: Sprite,
  plate: Sprite,
  owner?: { data?: unknown },
  roleId?: number,
): void {
  const { sysEquip } = sysData;
  const look = sysEquip.getAttrSkinData(equip, roleId);
  const quality = sysEquip.fingColorId(equip.quality ?? 0);
  if (look) void setSprite(icon, DRD.icon.equipIcon + look.icon, owner);
  if (quality) void setSprite(plate, DRD.icon.equipQuality + quality.bottom, owner);
}
