/*
 * Lists the floors with their rewards and lets the player claim those whose boss is beaten. The
 * window works out a state for each floor from the player's data and hands it to the row, which
 * only switches its buttons and passes a tap back. After a successful claim the record is changed
 * first and then the whole list is built again through init.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { winByOption } from '#features/activities/records';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { TaskState } from '#state/task-progress';
import { generateChineseNumber } from '#state/utils';
import { inOrder } from '#ui/activities/every-day-item';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import type { ActivityMSCelebrationClgView } from './celebration-view';
import type { CelebrationFloor } from './rows';

/** A floor and its rewards. */
export class ActivityMSCCRewardItem extends Component {
  title = ref(Label);
  rewardLayout = ref(Node);
  noCompleteBtn = ref(Node);
  recvBtn = ref(Node);
  getRewardTips = ref(Node);
  #floor = 0;
  #view: ActivityMSCelebrationClgRewardView | null = null;

  init({ lv, reward }: CelebrationFloor, state: TaskState, view: ActivityMSCelebrationClgRewardView): void {
    this.#floor = lv;
    this.#view = view;
    this.title.text = `第${generateChineseNumber(lv)}层奖励`;
    PropItem.showItems(this.rewardLayout, reward);
    // Exactly one of the three is visible, as a floor has one state at a time.
    this.noCompleteBtn.active = state === TaskState.running;
    this.recvBtn.active = state === TaskState.claimable;
    this.getRewardTips.active = state === TaskState.claimed;
  }

  onclickRecvReward(): unknown {
    return this.#view?.recvReward(this.#floor);
  }
}

/** What each floor brings once its boss is beaten. */
export class ActivityMSCelebrationClgRewardView extends ViewObject {
  rewradSV = ref(ScrollView);
  rewardItem = ref(Prefab);
  #floors: readonly CelebrationFloor[] = [];
  #page: ActivityMSCelebrationClgView | null = null;
  #list: XScrollView | null = null;

  init(floors: readonly CelebrationFloor[], page: ActivityMSCelebrationClgView): void {
    this.#floors = floors;
    this.#page = page;
    // Since init runs again after each claim, the list is made once and then reused.
    this.#list ??= new XScrollView(this.rewradSV);
    const rows = inOrder(floors, ({ lv }) => this.#stateOf(lv));
    this.#list.showRows(rows, this.rewardItem, ActivityMSCCRewardItem, (row, floor) =>
      row.init(floor, this.#stateOf(floor.lv), this),
    );
    // Rows may have changed from claimable to claimed, so the red points of the activities are
    // announced anew.
    tellRed(RedPointType.activity);
  }

  #stateOf(floor: number): TaskState {
    const data = playerData.actMSCelebrationClgData;
    const actId = this.#page?.actId ?? 0;
    // Asked first, because a claimed floor is also a beaten one and would otherwise be offered
    // again.
    if (data.checkMSCelebrationClgRewardIsGet(actId, floor)) return TaskState.claimed;
    return data.checkMSCelebrationClgLevelIsPass(actId, floor) ? TaskState.claimable : TaskState.running;
  }

  async recvReward(floor: number): Promise<void> {
    const page = this.#page;
    // Without a page there is no activity to ask for, and page itself becomes the reply that ends
    // the method.
    const reply = page && (await winByOption(page.actId, { opt: 2, id: floor }));
    if (!reply) return;
    const record = playerData.actMSCelebrationClgData.getCelebrationClgData(page.actId);
    // Marks the floor that the server names, not the one asked for, and puts a new object in place
    // of the old lvRecord.
    if (record) record.lvRecord = { ...record.lvRecord, [Number(reply.id)]: 1 };
    // The record is updated even if the window was closed meanwhile; only the drawing is skipped.
    if (this.valid) this.init(this.#floors, page);
  }
}
