// Stages beside the main line, with the hub that leads to all of them. On the screen: 副本; in messages: copy.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyPos, CopyType, FbId, FubenType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { CopyApi } from './copy-api';
import { CopyData, clearedLevel, hasTicket } from './copy-data';
import { hasPageDot, openDungeonView } from './hub/dungeon-view';
import { SysCopy } from './sys-copy';
import { SysOpenCopy } from './sys-open-copy';

/**
 * Adds the event to the shared payload types; the empty tuple means that it carries no data.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    CopyTicketsRefresh: [];
  }
}

const { CopyTypeBox, CopyTypeDiamond, CopyTypeZhenfa } = CopyType;

function hasFreeSweep(): boolean {
  const used = playerData.cycle.getCysNum(CycleOperType.Day0_copyBoxSweep);
  // The price is read by the number of sweeps used today: after none potCopyCost[0] counts, after
  // two potCopyCost[2]. Past the end of the list the value is undefined, which is not 0, so no dot
  // shows. At least one level must be cleared as well.
  return clearedLevel(CopyTypeBox) > 0 && sysData.sysCopy.copyParamRef.potCopyCost[used] === 0;
}

/**
 * Returns the opener instead of opening at once, so that the table of opens can hold it until it
 * is called.
 */
const openCopy = (copyId: number) => () => viewManage.open(DRD.viewObject.jarCopy, view => view.init(copyId));

export default feature({
  player: { copyData: CopyData },
  tables: { sysCopy: SysCopy, sysOpenCopy: SysOpenCopy },
  requests: { copyApi: CopyApi },
  dots: {
    [Functions.COPIES]: () =>
      [CopyPos.fb, CopyPos.arena, CopyPos.challenge, CopyPos.rotateTower].some(hasPageDot),
    [Functions.BOX_COPY]: hasFreeSweep,
    [Functions.DIAMOND_COPY]: () => hasTicket(CopyTypeDiamond),
    [Functions.HALO_COPY]: () => hasTicket(CopyTypeZhenfa),
  },
  hubModes: { [FbId.tao]: { progress: () => `第${clearedLevel(FbId.tao)}关` } },
  opens: {
    // No position is passed on, so the hub starts on its default, CopyPos.fb.
    [Functions.COPIES]: () => openDungeonView(),
    [Functions.BOX_COPY]: openCopy(FubenType.pot),
    [Functions.DIAMOND_COPY]: openCopy(FubenType.diamond),
    [Functions.HALO_COPY]: openCopy(FubenType.halo),
  },
  // The answer to the end of a fight may have been lost.
  returned({ playerInfo: { copyLevel, copyScore, copyChapter } = {} }) {
    Object.assign(playerData.role._roleData, { copyLevel, copyScore, copyChapter });
    // Goes out after the values are stored, because listeners such as the hub's tabs work out
    // their dots as soon as they hear it.
    overallEventTarget.emit('CopyEndEvent');
  },
});
