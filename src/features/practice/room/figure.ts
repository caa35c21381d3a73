import type { Node } from '#engine/node';
import { beginLoad } from '#state/latest-load';
import { PlayerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole } from '#state/utils';

type Skins = Parameters<typeof PlayerData.getOtherPlayerModel>[1];

const looks = new WeakMap<Node, string>();

/** A hero over a halo, in a holder; nobody without a hero. What is there already stays. */
export function showFigure(holder: Node, halo: number, roleType = 0, skins?: Skins): void {
  const look = JSON.stringify([halo, roleType, skins]);
  if (looks.get(holder) === look) return;
  looks.set(holder, look);
  beginLoad(holder);
  holder.destroyAllChildren();
  if (!roleType) return;
  const mount = sysData.sysHalo.getHaloAppearanceById(halo)?.modle ?? '';
  void loadUIRole({ ...PlayerData.getOtherPlayerModel(roleType, skins), mount }, holder);
}
