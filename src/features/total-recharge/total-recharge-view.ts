/*
 * Shows the steps of the day's payments as a list with a button for each state, and lets the
 * player claim what is reached. The view combines the configured steps with their states from the
 * player's data and hands each row its step and itself; a row passes clicks back to the view. A
 * claim changes the shared list of taken ids, after which the whole list is drawn anew and the red
 * dot is told.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { DailyExpenseStep } from '#features/activities/rows';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { CoinStack } from '#ui/kit/coin-stack';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { paidToday, TotalRechargRewardState } from './total-recharge-data';

/**
 * A configured step with its state at the time of drawing; it isn't updated, but built anew at
 * each refresh.
 */
interface Step {
  config: DailyExpenseStep;
  state: TotalRechargRewardState;
}

export class TotalRechargeItem extends Component {
  desc = ref(Label);
  rechargeBtn = ref(Node);
  getRewardBtn = ref(Node);
  rewardLayout = ref(Node);
  getRewardTips = ref(Node);
  #config!: DailyExpenseStep;
  #page!: TotalRechargeView;

  /**
   * Rows are filled from here at each refresh. Exactly one of the three nodes is active
   * afterwards, since each stands for one state.
   */
  init({ config, state }: Step, page: TotalRechargeView): void {
    this.#config = config;
    this.#page = page;
    this.desc.text = config.name;
    PropItem.showItems(this.rewardLayout, config.reward);
    this.rechargeBtn.active = state === TotalRechargRewardState.NO_FINISH;
    this.getRewardBtn.active = state === TotalRechargRewardState.FINISH;
    this.getRewardTips.active = state === TotalRechargRewardState.GET_REWARD;
  }

  onclickRecharge(): void {
    sysData.sysFuncOpen.goHome(this.#config.jumpId);
    this.#page.close();
  }

  onclickGetReward(): Promise<void> {
    return this.#page.getReward(this.#config);
  }
}

/** Rewards for what the player pays on one day. */
export class TotalRechargeView extends HomeEnterViewObject {
  totalRechargeSv = ref(RowList);
  totalRechargeTips = ref(Label);
  stack = ref(CoinStack);

  /**
   * The refresh is an arrow field, so it keeps its `this` when handed over as a callback.
   */
  override start(): void {
    // Payments come with other news, and so does the next day.
    watchDots(this, this.refreshTotalRechargeView);
  }

  override async init(): Promise<void> {
    const { totalRechargeData } = playerData;
    // Fetched here only if no record has come yet.
    if (!totalRechargeData.totalRechargeData) await totalRechargeData.loginGetTotalRechargeData();
    // The view may have been closed during the wait, and the request may have failed; without a
    // record, reached steps would look claimable.
    if (this.valid && totalRechargeData.totalRechargeData) this.refreshTotalRechargeView();
  }

  refreshTotalRechargeView = (): void => {
    const steps = sysData.sysActivity.perpetualEverydayExpenseConfigs.map(config => ({
      config,
      state: playerData.totalRechargeData.getTotalRechargeState(config),
    }));
    // Steps already taken count as reached, too.
    const reached = steps.filter(({ state }) => state !== TotalRechargRewardState.NO_FINISH);
    // With 2 of 5 steps reached this shows 0.4. The lower bound of 1 avoids 0 / 0 when no steps
    // are configured.
    this.stack.show(reached.length / Math.max(1, steps.length));
    // Uses the numbers of the states: claimable (0) first, then not reached (1), then taken (2).
    // It sorts the fresh array from map, so the configured table keeps its order.
    steps.sort((a, b) => a.state - b.state);
    this.totalRechargeSv.showRows(steps, TotalRechargeItem, (item, step) => item.init(step, this));
    this.totalRechargeTips.text = `累充：${paidToday()}元`;
  };

  async getReward({ id }: DailyExpenseStep): Promise<void> {
    const reply = await gameApi.totalRechargeApi.foreverExpenseReward(id);
    if (!reply) return;
    // Must come before the refresh and the red dot, as both read this list; otherwise the step
    // would still seem claimable.
    playerData.totalRechargeData.totalRechargeGets.push(id);
    void playerData.bag.resultData(reply.rewards);
    showCommonReward(reply.rewards ?? []);
    // The reward is booked even if the view has been closed meanwhile; only the drawing is left
    // out.
    if (this.valid) this.refreshTotalRechargeView();
    tellRed(RedPointType.totalRecharge);
  }

  /** With the panel around it. */
  override close(): void {
    if (this._homeEnterView) this._homeEnterView.close();
    else super.close();
  }
}
