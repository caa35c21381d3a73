import { ref } from '#engine/refs';
import type { SevenSignRow } from '#features/host-rewards/sys-seven-sign';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { getSecond, showCommonReward } from '#state/utils';
import { RewardLeaf } from '#ui/activities/reward-leaf';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { DayState } from './days';

/** Seconds for which a view that opened by itself can't be closed. */
const STAYS = 2;

const stateOf = (day: number): TaskState => {
  const state = playerData.sevenSign[day];
  if (state === DayState.taken) return TaskState.claimed;
  return state === DayState.waiting ? TaskState.claimable : TaskState.running;
};

/** One of the seven days. */
export class SevenDayLeaf extends RewardLeaf {
  #day = 0;

  init({ id, reward }: SevenSignRow, isLast: boolean): void {
    this.#day = id;
    this.isLast = isLast;
    this.draw(`第${id + 1}天`, reward, stateOf(id));
  }

  async onclickGet(): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_sevenSignHandler_onRequestSignReward, {
      id: this.#day,
    });
    if (!reply) return;
    const { rewards = [] } = reply;
    void playerData.bag.resultData(rewards);
    playerData.sevenSign[this.#day] = DayState.taken;
    showCommonReward(rewards);
    tellRed(RedPointType.sevenSign);
    // With the last reward the entrance goes.
    overallEventTarget.emit('HomeEnterUpdate');
  }
}

/** Rewards for the first seven days on which a new player is there. */
export class SevenDayView extends FullScreenView {
  days = ref(RowList);
  lastDay = ref(SevenDayLeaf);
  /** It has opened by itself: taps that were meant for something else don't close it. */
  isDelayClosed = false;
  #loadedAt = 0;

  override onLoad(): void {
    this.#loadedAt = getSecond();
    watchDots(this, () => this.refresh(), [RedPointType.sevenSign]);
  }

  override onEnable(): void {
    this.refresh();
  }

  override close(): void {
    if (!this.isDelayClosed || getSecond() - this.#loadedAt >= STAYS) super.close();
  }

  override refresh(): void {
    const rows = sysData.sysSevenSign.sevenSignAwardRef;
    this.days.showRows(rows.slice(0, -1), SevenDayLeaf, (leaf, row) => leaf.init(row, false));
    const last = rows.at(-1);
    if (last) this.lastDay.init(last, true);
  }
}
