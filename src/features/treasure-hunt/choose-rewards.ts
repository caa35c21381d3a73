/*
 * Lets the player pick great rewards from the pool of a floor and sends the choice to the server.
 * init loads an earlier choice into #chosen, a list of positions in the pool. Each tap changes
 * that list and redraws the counter and all cells from it. Nothing reaches the record until the
 * choice is confirmed; after a reply an event names the floor and the window closes.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { closeAtEnd } from '#ui/activities/activity-page';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ChoiceCell } from '#ui/widgets/choice-cell';
import { floorOf, poolOf } from './hunt-tables';
import { HuntOption } from './rows';

/** Lets the player choose the great rewards of a floor. */
export class ActivitySearchChooseRewards extends HalfFullScreenView {
  prizes = ref(RowList);
  countTxt = ref(Label);
  #actId = 0;
  #floor = 0;
  #chosen: number[] = [];

  init(actId: number, floor: number): void {
    this.#actId = actId;
    this.#floor = floor;
    closeAtEnd(this, actId);
    const record = activityRecord(ACTIVITY_MODE_TYPE.TREASURE_HUNT, actId);
    // Object.values builds a new array, so taps do not alter the record.
    this.#chosen = Object.values(record?.rewardInfo[floor]?.selectRewards ?? {});
    this.#refresh();
  }

  get #row() {
    const record = activityRecord(ACTIVITY_MODE_TYPE.TREASURE_HUNT, this.#actId);
    return record && floorOf(this.#actId, record, this.#floor);
  }

  #refresh(): void {
    const row = this.#row;
    if (!row) return;
    this.countTxt.text = `已选择${this.#chosen.length}/${row.greatRewardNum}`;
    this.prizes.showRows(poolOf(row), ChoiceCell, (cell, reward, position) =>
      cell.init(reward, this.#chosen.includes(position), () => this.#choose(position)),
    );
  }

  /** Chosen again, a reward is given back. */
  #choose(position: number): void {
    // Without a row the limit is 0, so nothing can be added.
    const most = this.#row?.greatRewardNum ?? 0;
    // With a limit of 2 and [3, 1] chosen, a tap on 3 leaves [1], and a tap on 4 then gives [1,
    // 4]. A third pick gets the tip, and the list stays as it is.
    if (this.#chosen.includes(position)) this.#chosen = this.#chosen.filter(each => each !== position);
    else if (this.#chosen.length < most) this.#chosen.push(position);
    else viewManage.showTips(`最多选择${most}个奖励`);
    this.#refresh();
  }

  async onConfirmBtnClickCB(): Promise<void> {
    const { greatRewardNum = 0 } = this.#row ?? {};
    // Fewer than the required number cannot be sent, and #choose never adds beyond it.
    if (this.#chosen.length < greatRewardNum) {
      viewManage.showTips(`请选择${greatRewardNum}个奖励`);
      return;
    }
    const request = { opt: HuntOption.choose, actId: this.#actId, floor: this.#floor, rewards: this.#chosen };
    const reply = await gameApi.activityApi.requestActivityOption(this.#actId, JSON.stringify(request));
    // Without a reply the window stays open with the choice intact.
    if (!reply) return;
    overallEventTarget.emit('ActivityTreasureHuntSelectRewardRefresh', this.#floor);
    if (this.valid) this.close();
  }
}
