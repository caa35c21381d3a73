import { dotOf } from '#state/dots';
import type { FunctionOpenId } from '#state/public-def/functions';
import type { SideButton } from '#state/slots/side-buttons';
import { sysData } from '#state/sys-data';

/** How long a button stays that has no time of its own. */
export const whileTrue = (isThere: boolean): number => (isThere ? Number.POSITIVE_INFINITY : 0);

/** A button that is there whenever its function is open. */
export function toFunction(functionId: FunctionOpenId, more: Partial<SideButton> = {}): SideButton {
  const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(functionId);
  return {
    press: () => sysData.sysFuncOpen.goHome(functionId),
    timeLeft: () => whileTrue(isOpen() && sysData.sysFuncOpen.hasScreen(functionId)),
    dot: () => isOpen() && dotOf(functionId),
    ...more,
  };
}
