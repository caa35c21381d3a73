import type { Label } from '#engine/ui/label';
import type { Sprite } from '#engine/ui/sprite';
import type { AttrPair } from '#features/equipment/rows';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** What a stone of that level gives; nothing beyond the highest one. */
export const stoneAttributes = (type: number, level: number): readonly AttrPair[] | undefined =>
  sysData.sysGodEquip.getSoulRef(type, level).soulLvRef?.attr;

/** Its name in the colour of its quality. */
export function nameStone(label: Label, type: number, level: number): void {
  const { soulRef } = sysData.sysGodEquip.getSoulRef(type, level);
  label.text = soulRef?.name ?? '';
  label.color = sysData.sysEquip.equipColorRgba.get(soulRef?.quality ?? 0)?.rgba?.[0] ?? label.color;
}

/** Its picture, on a cell or a seat that takes the colour of its quality. */
export function drawStone(place: { icon: Sprite; quality: number }, type: number, level: number): void {
  const { soulRef } = sysData.sysGodEquip.getSoulRef(type, level);
  if (!soulRef) return;
  place.quality = soulRef.quality;
  void setSprite(place.icon, DRD.icon.itemPath + soulRef.icon);
}
