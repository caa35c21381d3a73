/*
 * Opens the help view chosen by an id and hands it that id.
 */
import { ports } from '../ports';
import { sysData } from '../sys-data';

/** Nothing for an empty id. */
export function openHelpWindow(helpId: number | undefined): void {
  if (!helpId) return;
  ports.viewManage.open(sysData.sysHelpTips.getDlgPrefPath(helpId), view => view.initData(helpId));
}
