import { hasDot } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import type { SideButton } from '#state/slots/side-buttons';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { whileTrue } from '#ui/home/side/to-function';
import { viewManage } from '#ui/views/view-manage';
import { hasGrowthPath } from './week';

const isOpen = (id: FunctionOpenId, tellsWhy = false) => sysData.sysFuncOpen.IsOpenFunction(id, tellsWhy);
const isRunning = () => getServerOpenDay() <= sysData.sysOpenActivity.totalDayNum;

export const sideButtons: Readonly<Record<number, SideButton>> = {
  21: {
    /** While the path runs its function has the say; afterwards what it left can still be seen. */
    press() {
      if (isRunning() && !isOpen(Functions.GROWTH_PATH, true)) return;
      viewManage.open(DRD.viewObject.activityGrowthPath);
    },
    timeLeft: () => whileTrue(isOpen(Functions.GROWTH_PATH) && isRunning()),
    dot: hasGrowthPath,
  },
  // New players sign in for as many days as the path has.
  102: {
    press: () => sysData.sysFuncOpen.goHome(Functions.SIGN_IN),
    timeLeft: () =>
      whileTrue(
        isOpen(Functions.SIGN_IN) &&
          isRunning() &&
          !playerData.isReview &&
          sysData.sysFuncOpen.hasScreen(Functions.SIGN_IN),
      ),
    dot: () => hasDot(Functions.SIGN_IN),
  },
};
