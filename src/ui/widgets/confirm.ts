import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';

interface ConfirmWindow extends ViewObject {
  /** Runs when the window closes, after a confirmation too. */
  cancelCallback: (() => void) | null;
  /** Confirms at once for a player who did not want to be asked again. */
  initWindows(row: WindowTipsRow, confirm: () => void): void;
}

/** Asks the player by a row of the window-tips table. */
export function confirmByTips(tipsId: number, confirm: () => void, closed: (() => void) | null = null): void {
  const row = sysData.sysWindowTips.getWindTipsCfg(tipsId);
  if (!row) return;
  viewManage.shortLoad<ConfirmWindow>(DRD.window.confirmwindow, view => {
    view.cancelCallback = closed;
    view.initWindows(row, confirm);
    view.show();
  });
}
