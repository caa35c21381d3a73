/*
 * Shows on an icon how far the idle store has filled, using the start second and the capacity from
 * the server's last answer. resetOutboardItem clears the picture and asks again, #take keeps the
 * answer and starts the timer, and update then picks the effect once a second until the store is
 * full.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { ReplyOf } from '#messages/routes';
import { CCLog, CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { capacityOf } from './idle-store';

/** Seconds from which on there is something to be seen in the store. */
const FILLING = 600;

/** The store of idle income on the home screen: empty, filling or full. */
export class OutboardItem extends Component {
  icon = ref(Node);
  baoEffect1 = ref(Node);
  baoEffect2 = ref(Node);
  startTime = 0;
  maxTime = 0;
  lastTime = 0;
  startTimer = false;

  override start(): void {
    if (playerData.isRestarting) return;
    this.maxTime = capacityOf({});
    this.lastTime = getSecond();
    this.resetOutboardItem();
    this.node.on('click', this.onclickOutboardItem, this);
    overallEventTarget.on('UdateOnLineRewardRed', this.resetOutboardItem, this);
    // Also after a lost connection, with which an answer may have been lost.
    overallEventTarget.on('flushStageId', this.resetOutboardItem, this);
  }

  resetOutboardItem = (): void => {
    this.#show(null);
    void this.requestReward();
  };

  /**
   * Clears the effect at once; while the timer runs, the next second decides anew, but a full
   * store stays plain until another answer comes.
   */
  onclickOutboardItem = (): void => this.#show(null);

  async requestReward(): Promise<void> {
    const { code, data, msg } = await gameApi.stageApi.requestReward();
    // The node may have been destroyed while the request was under way.
    if (!this.valid) return;
    if (code === MsgCode.OK) this.#take(data);
    else CCWarn('checkGuajiReward:', msg ?? data);
  }

  #take(store: ReplyOf<'connector.stageHandler.checkGuajiReward'>): void {
    this.startTime = store.begindt ?? 0;
    this.maxTime = capacityOf(store);
    CCLog('开始时间', this.startTime);
    if (!store.fixedReward && !store.randomReward) this.#show(null);
    this.startTimer = true;
  }

  override update(): void {
    const now = getSecond();
    // Frames within the same second are skipped, so the request below goes out once and not on
    // every frame of that second.
    if (!this.startTimer || now === this.lastTime) return;
    this.lastTime = now;
    const elapsed = now - this.startTime;
    if (elapsed >= this.maxTime) {
      this.#show(this.baoEffect2);
      // Nothing changes any more once it is full; #take starts the timer again.
      this.startTimer = false;
      return;
    }
    this.#show(elapsed >= FILLING ? this.baoEffect1 : null);
    // Asks at 1, 61, 121 seconds and so on, just after each full minute.
    if (elapsed % 60 === 1) void this.requestReward();
  }

  /** One of the effects, or the plain picture. */
  #show(effect: Node | null): void {
    for (const node of [this.baoEffect1, this.baoEffect2]) node.active = node === effect;
    this.icon.active = effect === null;
  }
}
