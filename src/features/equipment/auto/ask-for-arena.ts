import { DRD } from '#state/drd';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

/** The arena tickets are full: more would be lost. */
export function askForArena(): void {
  viewManage.open(DRD.window.confirmwindow, view => {
    const go = () => sysData.sysFuncOpen.goHome(Functions.ARENA);
    view.init('挑战卷已满，是否前往竞技场挑战', go, '提示');
  });
}
