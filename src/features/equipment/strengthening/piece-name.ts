/*
 * Writes a piece's name behind its quality in brackets and colours it by that quality. A missing
 * quality counts as 0, and missing names leave empty text.
 */
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { LabelColor } from '#ui/widgets/quality-texts';

export function showPieceName(label: LabelColor, equip: EquipRecord): void {
  const { sysEquip } = sysData;
  const { quality = 0 } = equip;
  const look = sysEquip.getAttrSkinData(equip);
  label.label.text = `[${sysEquip.fingColorId(quality)?.name ?? ''}]${look?.name ?? ''}`;
  label.setColor(playerData.equip.getColor(quality));
}
