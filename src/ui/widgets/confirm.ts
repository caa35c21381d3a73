import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { getTipsDataById } from '../common/windows/reminders';
import { viewManage } from '../views/view-manage';

interface Question {
  /** For the places that the text leaves open. */
  values?: readonly (string | number)[];
  /** Runs when the window closes, after a confirmation too, or when none comes. */
  closed?: () => void;
  /** Under which the player's wish not to be asked again is kept, where one row asks for several things. */
  reminder?: number;
}

/** Asks the player by a row of the window-tips table. Confirms at once if he wished not to be asked today. */
export function confirmByTips(
  tipsId: number,
  confirm: () => void,
  { values = [], closed, reminder = tipsId }: Question = {},
): void {
  const row = sysData.sysWindowTips.getWindTipsCfg(tipsId);
  if (!row) {
    CCError('windowsTipsRef has no row', tipsId);
    closed?.();
    return;
  }
  if (getTipsDataById(reminder)) {
    confirm();
    closed?.();
    return;
  }
  const asked = viewManage.open(DRD.window.confirmwindow, view => {
    view.cancelCallback = closed ?? null;
    view.initWindows({ ...row, refId: reminder }, confirm, ...values);
  });
  void asked.then(view => view ?? closed?.());
}

/** The same for callers that wait for the answer. */
export const isConfirmed = (tipsId: number, question: Omit<Question, 'closed'> = {}): Promise<boolean> =>
  new Promise(answer => {
    // After a confirmation the second answer comes too late to count.
    confirmByTips(tipsId, () => answer(true), { ...question, closed: () => answer(false) });
  });
