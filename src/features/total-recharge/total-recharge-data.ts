/*
 * Works out which rewards for the day's payments the player has reached, taken or may still claim.
 * loginGetTotalRechargeData fetches the server's record, the setter turns its list of ids into
 * numbers, and the state of a step then follows from that list and the sum paid today. The red dot
 * is derived from the same states, so list and dot can't disagree.
 */
import type { DailyExpenseStep } from '#features/activities/rows';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';

declare module '#state/player-data' {
  interface PlayerData {
    totalRechargeData: TotalRechargeData;
  }
}

type RebateRecord = ReplyOf<'connector.shopHandler.foreverExpenseInfo'>;

/** In the order in which the steps stand on the list. */
export const TotalRechargRewardState = { FINISH: 0, NO_FINISH: 1, GET_REWARD: 2 } as const;
export type TotalRechargRewardState = (typeof TotalRechargRewardState)[keyof typeof TotalRechargRewardState];

/** Yuan that the player has paid today. */
export const paidToday = () => playerData.role.getTaskConditions(TaskConditionType.total_rechargeDaily);

/** What the player has taken today of the rewards for the day's payments. */
export class TotalRechargeData {
  /** Ids of steps. */
  totalRechargeGets: number[] = [];
  /**
   * Stays undefined until a first reply has come, which tells "not fetched yet" apart from
   * "nothing taken".
   */
  #record: RebateRecord | undefined;

  get totalRechargeData(): RebateRecord | undefined {
    return this.#record;
  }
  set totalRechargeData(record: RebateRecord | undefined) {
    this.#record = record;
    // "3,5" becomes [3, 5]. Empty text must not reach split, which would give one empty entry and
    // so a NaN among the ids.
    this.totalRechargeGets = record?.gets ? record.gets.split(',').map(id => Number.parseInt(id, 10)) : [];
  }

  async loginGetTotalRechargeData(): Promise<void> {
    const record = await gameApi.totalRechargeApi.foreverExpenseInfo();
    // Without a reply the former record stays as it is.
    if (!record) return;
    this.totalRechargeData = record;
    tellRed(RedPointType.totalRecharge);
  }

  getTotalRechargeState(step: DailyExpenseStep): TotalRechargRewardState {
    const { FINISH, NO_FINISH, GET_REWARD } = TotalRechargRewardState;
    // Paying exactly the condition is enough: with 30 paid, a step at 30 is reached and one at 31
    // is not.
    if (paidToday() < step.condition) return NO_FINISH;
    return this.checkRewardIsGet(step) ? GET_REWARD : FINISH;
  }

  checkRewardIsGet({ id }: DailyExpenseStep): boolean {
    return this.totalRechargeGets.includes(id);
  }

  checkTotalRechargeRed(): boolean {
    // Before the record is there the list of taken ids is empty, and each reached step would pass
    // for unclaimed.
    if (!this.#record) return false;
    const steps = sysData.sysActivity.perpetualEverydayExpenseConfigs;
    return steps.some(step => this.getTotalRechargeState(step) === TotalRechargRewardState.FINISH);
  }
}
