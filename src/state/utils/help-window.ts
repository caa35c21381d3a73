import { ports } from '../ports';
import { sysData } from '../sys-data';

/** Nothing for an empty id. */
export function openHelpWindow(helpId: number | undefined): void {
  if (!helpId) return;
  ports.viewManage.shortLoad(sysData.sysHelpTips.getDlgPrefPath(helpId), view => {
    view.initData(helpId);
    view.show();
  });
}
