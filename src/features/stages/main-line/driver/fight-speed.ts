import { getLocalStorage, setLocalStorage } from '#state/local-storage';
import { decoded } from '#state/login-values';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { holders } from '../neighbours';

const FUNCTION = FunctionOpenId.openid_10058;

/** Speed levels whose opening the player has seen, and the one that was chosen last. */
const SEEN = 'TimeX';
const CHOSEN = 'fightTimeXIndex';

/** Levels count from 0, the usual speed. */
export function openSpeeds(): number[] {
  if (holders().activityRechargeData?.checkCardEffect(PRIVILEGE_EFFECT.SPEEDUP_FIGHT)) return [0, 1, 2];
  return sysData.sysFuncOpen.IsOpenFunction(FUNCTION) ? [0, 1] : [0];
}

/** The usual speed is no news. */
export function hasNewSpeed(): boolean {
  const seen = seenSpeeds();
  return openSpeeds().some(level => level > 0 && !seen.includes(level));
}

const seenSpeeds = (): number[] => decoded(getLocalStorage(SEEN), []);

export function rememberSpeeds(): void {
  setLocalStorage(SEEN, JSON.stringify(openSpeeds()));
}

export function chooseSpeed(level: number): void {
  playerData.fightTimeXIndex = level;
  setLocalStorage(CHOSEN, String(level));
}

/** Why there is only one speed. */
export function speedTip(): string {
  const row = sysData.sysFuncOpen.getFuncOpenCfg(FUNCTION);
  const [kind, taskId = 0] = row?.open?.[0] ?? [];
  const task = kind === TaskConditionType.value_mainlineTask ? playerData.role.getMainTask() : undefined;
  const left = task ? taskId - task.taskid : 0;
  return left > 0 ? `再完成${left}个任务解锁` : (row?.openTips ?? '');
}
