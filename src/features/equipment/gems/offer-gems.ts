import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';

/** Row of the window-tips table: there are no gems, but a copy where they can be had. */
const NO_GEMS = 30_021;

export function askForGems(): void {
  confirmByTips(NO_GEMS, () => sysData.sysFuncOpen.intoFb(Functions.NIGHT_COPY));
}

/** The choice of a gem for a socket. */
export function offerGems(part: number, socket: number): void {
  const { bag, equipUpgrades } = playerData;
  if (!bag.getEquipGemListByType(part) && !equipUpgrades.getEquipedGemId(part, socket)) {
    askForGems();
    return;
  }
  viewManage.open(DRD.viewObject.equipStoneWearView, view => view.setData(part, socket));
}
