import { ffManage } from '#battle/field/ff-manage';
import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import { gameApi, replyOf } from '#startup/game-api';
import type { RedPointNotice } from '#state/event-payloads';
import { runAt } from '#state/global-timer-manage';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { decoded, getLocalStorage, setLocalStorage } from '#state/utils';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { viewManage } from '#ui/views/view-manage';
import { speedUpTime } from '../speed-up/speed-ups-left';
import type { FightDriver } from './fight-driver';

/** Speed levels whose opening the player has seen, and the one that was chosen last. */
const SEEN = 'TimeX';
const CHOSEN = 'fightTimeXIndex';

/** Ends what a video has brought, by the server's clock. */
const SLOW_DOWN = 'fight speed';

const hasFastCard = () => playerData.activityRechargeData.checkCardEffect(PRIVILEGE_EFFECT.SPEEDUP_FIGHT);

/** Levels count from 0, the usual speed. */
function openSpeeds(): number[] {
  if (hasFastCard() || speedUpTime() > 0) return [0, 1, 2];
  return sysData.sysFuncOpen.IsOpenFunction(Functions.DOUBLE_SPEED) ? [0, 1] : [0];
}

/** A new player has seen none yet: the dot shows him the button. */
function hasNewSpeed(): boolean {
  const seen: number[] = decoded(getLocalStorage(SEEN), []);
  return openSpeeds().some(level => !seen.includes(level));
}

/** Why there is only one speed. */
function speedTip(): string {
  const row = sysData.sysFuncOpen.getFuncOpenCfg(Functions.DOUBLE_SPEED);
  const [kind, taskId = 0] = row?.open?.[0] ?? [];
  const task = kind === TaskConditionType.value_mainlineTask ? playerData.role.getMainTask() : undefined;
  const left = task ? playerData.role.needFinishNumTask(task.taskid, taskId) : 0;
  return left > 0 ? `再完成${left}个任务解锁` : (row?.openTips ?? '');
}

interface SpeedDriver extends FightDriver {
  readonly speedBt: Node | null;
  readonly speedX: Label | null;
}

/** How fast the player has his fights, and the button that changes it. */
export class FightSpeed {
  constructor(readonly driver: SpeedDriver) {}

  /** What the player has chosen since the login, as far as it is open. A speed that is there for a while ends with it. */
  checkLevelBattleSpeedUp(): void {
    playerData.fightTimeXIndex = Math.min(playerData.fightTimeXIndex, openSpeeds().at(-1)!);
    const isForAWhile = !hasFastCard() && speedUpTime() > 0;
    const end = isForAWhile ? playerData.cycle.getCysNum(CycleOperType.FightSpeedUpEnd) : 0;
    runAt(end, SLOW_DOWN, this.#slowDown);
    ffManage.setFightBattleSpeedUp(this.driver.ff);
    this.setSpeedActive();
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
    if (levels.length === 2 && current === 1) {
      viewManage.showTips('开启终身卡解锁3倍速');
      if (!playerData.isFastFightOffered) this.#offerVideo();
    }
    this.#choose(next);
  }

  #choose(level: number): void {
    playerData.fightTimeXIndex = level;
    setLocalStorage(CHOSEN, String(level));
    this.checkLevelBattleSpeedUp();
  }

  #slowDown = (): void => {
    if (this.driver.valid) this.checkLevelBattleSpeedUp();
  };

  /** Once after each login, and again when he has used it. Without a video left, it leads to the card. */
  #offerVideo(): void {
    playerData.isFastFightOffered = true;
    viewManage.open('view/stages/accelerate', view => {
      view.successCb = () => void this.#speedUp();
    });
  }

  async #speedUp(): Promise<void> {
    const cycleTimeType = CycleOperType.FightSpeedUpEnd;
    const reply = replyOf(await gameApi.boxApi.adSpeedUp(cycleTimeType));
    if (!reply) return;
    playerData.isFastFightOffered = false;
    const { cycle } = playerData;
    cycle.updateData(cycleTimeType, reply.newTime ?? 0);
    cycle.countUp(CycleOperType.Day0_fightSpeedUp);
    if (this.driver.valid) this.#choose(2);
  }

  checkUnlockSpeedRedPoint = ({ type }: RedPointNotice): void => {
    if (type === RedPointType.fightSpeedUp) showEntryDot(this.driver.speedBt, hasNewSpeed());
  };
}
