/*
 * Shows the milestones as a list, each with its progress and a button to claim it. The view calls
 * init once, then setData at each refresh; setData sorts the rows by state and hands each to an
 * item, which keeps its row for the later click.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { inOrder } from '#ui/activities/every-day-item';
import { RowList } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import type { MilestoneRow } from './rows';

/** The milestones: first those that can be claimed, last those that have been. */
export class ActivityThousandNew extends Component {
  list = ref(RowList);
  actId = 0;
  /** The view is being opened. */
  initView = false;
  view: { changeTabInd(index: number): void } | null = null;

  init(actId: number, initView: boolean, view: ActivityThousandNew['view']): void {
    this.actId = actId;
    this.initView = initView;
    this.view = view;
  }

  /**
   * On opening with everything claimed it moves on to tab 1 and leaves the list unfilled. No
   * milestones at all count as claimed too, since every is true for an empty list.
   */
  setData(): void {
    const { actThousand } = playerData;
    const rows = actThousand.milestones;
    const isOpening = this.initView;
    // Cleared before anything else, so the jump happens at most once and the player can come back
    // to this tab.
    this.initView = false;
    // There is more to see on the next page.
    if (isOpening && rows.every(row => actThousand.stateOf(row) === TaskState.claimed)) {
      this.view?.changeTabInd(1);
      return;
    }
    const sorted = inOrder(rows, row => actThousand.stateOf(row));
    this.list.showRows(sorted, ActivityThousandNewItem, (item, row) => item.setData(row, this.actId));
  }
}

export class ActivityThousandNewItem extends Component {
  titTxt = ref(Label);
  curTxt = ref(Label);
  needTxt = ref(Label);
  bar = ref(ProgressBar);
  item = ref(PropItem);
  /** To be claimed, not reached yet, claimed. */
  stateNode = refs(Node);
  #row: MilestoneRow | null = null;
  #actId = 0;

  setData(row: MilestoneRow, actId: number): void {
    this.#row = row;
    this.#actId = actId;
    const { desc, reward, condition } = row;
    const { sysLevel } = sysData;
    const all = sysLevel.getLevelSort(condition[1]);
    // The player's own stage isn't passed yet, hence minus 1. With a sort of 39 for it and 30 for
    // the milestone's, min(38, 30) gives 30/30 and a full bar.
    const passed = Math.min(sysLevel.getLevelSort(playerData.role._roleData.stageId ?? 0) - 1, all);
    this.titTxt.text = desc;
    this.curTxt.text = String(passed);
    this.needTxt.text = `/${all}`;
    this.bar.progress = passed / all;
    this.item.setData(reward[0]!);
    const state = playerData.actThousand.stateOf(row);
    // In the order of the nodes in stateNode; exactly the node of the present state is shown.
    const states = [TaskState.claimable, TaskState.running, TaskState.claimed];
    for (const [i, node] of this.stateNode.entries()) node.active = states[i] === state;
  }

  /**
   * A refusal resolves to undefined, so the red point is told anew only after a claim that went
   * through.
   */
  async onClickBtn(): Promise<void> {
    const row = this.#row;
    const { actThousand } = playerData;
    if (row && (await actThousand.getThousandGift(this.#actId, row.index, undefined, row.group)))
      actThousand.tellRed();
  }
}
