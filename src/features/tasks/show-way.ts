import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { bossIsNear } from '#state/utils';
import type { TaskRow } from './sys-codex';

/** Leads to the function that helps with a task, or to a place of the home screen; `close` uncovers that one. */
export function showWay(
  { gobuttonListid = 0, guide = 0 }: Pick<TaskRow, 'gobuttonListid' | 'guide'>,
  close: () => void,
): void {
  if (bossIsNear('前往')) return;
  if (gobuttonListid) {
    sysData.sysFuncOpen.goHome(gobuttonListid);
    return;
  }
  close();
  overallEventTarget.emit('WeakGuide', { guide, gobuttonListid });
}
