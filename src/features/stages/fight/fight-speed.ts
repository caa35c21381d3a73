import { ffManage } from '#battle/field/ff-manage';
import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import type { RedPointNotice } from '#state/event-payloads';
import { getLocalStorage, setLocalStorage } from '#state/local-storage';
import { decoded } from '#state/login-values';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { viewManage } from '#ui/views/view-manage';
import type { FightDriver } from './fight-driver';

const { openid_10058: DOUBLE_SPEED } = FunctionOpenId;

/** Speed levels whose opening the player has seen, and the one that was chosen last. */
const SEEN = 'TimeX';
const CHOSEN = 'fightTimeXIndex';

/** Levels count from 0, the usual speed. */
function openSpeeds(): number[] {
  if (playerData.activityRechargeData?.checkCardEffect(PRIVILEGE_EFFECT.SPEEDUP_FIGHT)) return [0, 1, 2];
  return sysData.sysFuncOpen.IsOpenFunction(DOUBLE_SPEED) ? [0, 1] : [0];
}

/** The usual speed is no news. */
function hasNewSpeed(): boolean {
  const seen: number[] = decoded(getLocalStorage(SEEN), []);
  return openSpeeds().some(level => level > 0 && !seen.includes(level));
}

/** Why there is only one speed. */
function speedTip(): string {
  const row = sysData.sysFuncOpen.getFuncOpenCfg(DOUBLE_SPEED);
  const [kind, taskId = 0] = row?.open?.[0] ?? [];
  const task = kind === TaskConditionType.value_mainlineTask ? playerData.role.getMainTask() : undefined;
  const left = task ? taskId - task.taskid : 0;
  return left > 0 ? `再完成${left}个任务解锁` : (row?.openTips ?? '');
}

interface SpeedDriver extends FightDriver {
  readonly speedBt: Node | null;
  readonly speedX: Label | null;
}

/** How fast the player has his fights, and the button that changes it. */
export class FightSpeed {
  constructor(readonly driver: SpeedDriver) {}

  /** To a field that was just loaded. */
  apply(): void {
    ffManage.setFightBattleSpeedUp(this.driver.ff);
  }

  setSpeedActive(): void {
    const { speedBt, speedX } = this.driver;
    if (speedBt) speedBt.active = true;
    if (speedX) speedX.text = `x${playerData.fightTimeXIndex + 1}`;
  }

  onclickTimeScale(): void {
    const levels = openSpeeds();
    if (hasNewSpeed()) setLocalStorage(SEEN, JSON.stringify(levels));
    showEntryDot(this.driver.speedBt, false);
    if (levels.length < 2) {
      viewManage.showTips(speedTip());
      return;
    }
    const current = playerData.fightTimeXIndex;
    const next = levels[(levels.indexOf(current) + 1) % levels.length]!;
    if (levels.length === 2 && current === 1) viewManage.showTips('开启终身卡解锁3倍速');
    playerData.fightTimeXIndex = next;
    setLocalStorage(CHOSEN, String(next));
    this.apply();
    this.setSpeedActive();
  }

  checkUnlockSpeedRedPoint = ({ type }: RedPointNotice): void => {
    if (type === RedPointType.fightSpeedUp) showEntryDot(this.driver.speedBt, hasNewSpeed());
  };
}
