import { DRD } from '#state/drd';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

const { openid_110001: ARENA } = FunctionOpenId;

/** The arena tickets are full: more would be lost. */
export function askForArena(): void {
  viewManage.shortLoad(DRD.window.confirmwindow, view => {
    const go = () => sysData.sysFuncOpen.goHome(ARENA);
    view.init('挑战卷已满，是否前往竞技场挑战', go, '提示');
    view.show();
  });
}
