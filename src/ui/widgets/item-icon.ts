import type { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { setSprite } from '#state/utils';

/** Where the picture of an item lies. */
export const itemPicture = (item: ItemRow): string =>
  itemKind(item.type).picture?.(item) ?? DRD.icon.itemPath + item.icon;

/** The picture of an item; none for one that the tables do not know. */
export function setItemIcon(sprite: Sprite, itemId: number): void {
  const item = sysData.sysItem.getItemCfg(itemId);
  if (item) void setSprite(sprite, itemPicture(item));
  else sprite.frame = null;
}
