/*
 * Lists the level rewards and claims them. The view gives each row to a LevelWelfareItem, which
 * takes its state from playerData.levelWelfareData. A tap goes from the item back to getReward in
 * the view, which asks the server, books the goods and adds the id to gets; the red point it then
 * tells of is the one that the view watches to redraw.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { showCommonReward } from '#state/utils';
import { RewardLeaf } from '#ui/activities/reward-leaf';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { yuanOf } from './level-welfare-data';
import type { LevelAwardRow } from './sys-level-welfare';

/** The reward of one level. */
export class LevelWelfareItem extends RewardLeaf {
  valueTxt = ref(Label);
  #row!: LevelAwardRow;
  #view!: LevelWelfareView;

  /** Whether it can be claimed now. */
  init(row: LevelAwardRow, view: LevelWelfareView): boolean {
    this.#row = row;
    this.#view = view;
    const { levelWelfareData } = playerData;
    const [itemId, amount] = row.award;
    const canClaim = levelWelfareData.canClaim(row);
    const isClaimed = levelWelfareData.checkLevelWefareGetReward(row.id);
    // Claimed has to be asked first, as canClaim is false for such a row too; what remains is a
    // level not yet reached.
    const state = isClaimed ? TaskState.claimed : canClaim ? TaskState.claimable : TaskState.running;
    this.draw(`${row.LV}级`, [row.award], state);
    this.valueTxt.text = `${yuanOf(itemId) * amount}元`;
    return canClaim;
  }

  async onclickGetReward(): Promise<void> {
    // Checked again at the tap, so a running or claimed row sends no request.
    if (playerData.levelWelfareData.canClaim(this.#row)) await this.#view.getReward(this.#row);
  }
}

/** A reward for every few levels. */
export class LevelWelfareView extends HomeEnterViewObject {
  levels = ref(RowList);

  override onLoad(): void {
    watchDots(this, this.#draw, [RedPointType.levelWelfare]);
    // A new level can make a row claimable without any claim, so the list is drawn again then too.
    overallEventTarget.on('LevelUp', this.#draw, this);
  }

  override init(): void {
    this.#draw();
  }

  #draw = (): void => {
    const { lvWelfareAwardRef } = sysData.sysLevelWelfare;
    this.levels.showRows(lvWelfareAwardRef, LevelWelfareItem, (item, row) => void item.init(row, this));
  };

  async getReward({ id }: LevelAwardRow): Promise<void> {
    const reply = await gameApi.activityApi.lvRewardGet(id);
    if (!reply) return;
    const { rewards = [] } = reply;
    void playerData.bag.resultData(rewards);
    // Has to come before tellRed, since the dot and the rows are worked out from gets.
    playerData.levelWelfareData.gets.push(id);
    showCommonReward(rewards);
    tellRed(RedPointType.levelWelfare);
    // With the last reward the entrance goes.
    overallEventTarget.emit('HomeEnterUpdate');
  }
}
