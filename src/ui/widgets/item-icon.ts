import type { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** The picture of an item; for one that the tables do not know, the sprite stays as it is. */
export function setItemIcon(sprite: Sprite, itemId: number): void {
  const item = sysData.sysItem.getItemCfg(itemId);
  if (item) void setSprite(sprite, DRD.icon.itemPath + item.icon);
}
