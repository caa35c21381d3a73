import { showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, outcomeOf } from '#startup/game-api';
import { viewManage } from '#ui/views/view-manage';
import { OUTSIDE } from '../income/pratice-incom-view';

const NOT_THERE = 698;

/** The player's room, its shop for who looks for goods or, for who is called for help, a halo of somebody. */
export function openPractice(argument?: unknown): Promise<unknown> {
  if (typeof argument === 'number' && argument > 0) return viewManage.open('view/practice/shop_view');
  const { uid = 0, halo = 0 } = (argument ?? {}) as { uid?: number; halo?: number };
  return halo ? openHalo(uid, halo) : viewManage.open('view/practiceView');
}

async function openHalo(uid: number, halo: number): Promise<void> {
  const result = await gameApi.praticeApi.onReqPratisePosInfo(uid, halo);
  if (result.code === MsgCode.OK)
    viewManage.open('view/praticeIncomeView', view => view.initData(OUTSIDE, result.data.info ?? {}));
  else if (outcomeOf(result) === 'refused')
    showErrorTips(result.data?.errorCode, undefined, { [NOT_THERE]: '玩家不在练功' });
}
