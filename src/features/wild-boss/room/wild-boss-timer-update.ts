import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import { sysData } from '#state/sys-data';
import { getSecond, timeConvert } from '#state/utils';

const secondsTo = (end: number): number => Math.max(0, end - getSecond());

/** Until when the player is left alone, and when he can challenge the boss again. It goes on during fights. */
export class WildBossTimerUpdate extends Component {
  beProtecteTimerNode = ref(Node);
  bossCDTimerNode = ref(Node);
  timerBgNode = ref(Node);
  beProtecteTimer = ref(Label);
  bossCDTimer = ref(Label);
  /** The next challenge is possible. */
  bossCD: (() => void) | null = null;
  /** Both in server seconds. */
  #safeUntil = 0;
  #readyAt = 0;

  override onLoad(): void {
    this.#show();
    this.schedule(this.#tick, 0.5);
  }

  get isCooling(): boolean {
    return secondsTo(this.#readyAt) > 0;
  }

  /** What the server says of the player counts. */
  init({ fightEnd = 0, fightBossCD = 0 }: WildBossPlayer): void {
    this.#safeUntil = fightEnd;
    this.#readyAt = fightBossCD;
    this.#show();
  }

  /** The player has just challenged the boss. Answers when he can do so again. */
  setBossCDTimeDt(): number {
    this.#readyAt = getSecond() + sysData.sysWildBoss.wildBossMainConfig.wildBossChallengeTime;
    this.#show();
    return this.#readyAt;
  }

  setProtecteTimeDt(): void {
    const until = getSecond() + sysData.sysWildBoss.wildBossMainConfig.wildBossProtectTime;
    this.#safeUntil = Math.max(this.#safeUntil, until);
    this.#show();
  }

  #tick = (): void => {
    const isReady = this.#readyAt > 0 && !this.isCooling;
    if (isReady) this.#readyAt = 0;
    this.#show();
    if (isReady) this.bossCD?.();
  };

  #show(): void {
    const [safe, wait] = [secondsTo(this.#safeUntil), secondsTo(this.#readyAt)];
    this.beProtecteTimerNode.active = safe > 0;
    this.bossCDTimerNode.active = wait > 0;
    this.timerBgNode.active = safe > 0 || wait > 0;
    this.beProtecteTimer.text = timeConvert(safe, false);
    this.bossCDTimer.text = timeConvert(wait, false);
  }
}
