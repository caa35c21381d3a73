import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { showRows } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { inOrder, type MinigameTaskRow, progressOf } from './tasks';

/** Asks the server for the reward; whether it was given. */
export type ClaimTask = (taskId: number) => Promise<boolean>;

/** Where the tasks of a game stand. Asked each time the list is drawn. */
export interface TaskState {
  claimed: readonly number[];
  /** By the kind of the condition, from 1. */
  progress: readonly number[];
}

/** Tasks of a small game, with those first that can be claimed. */
export class MinigameTaskView extends HalfFullScreenView {
  scroll = ref(ScrollView);
  item = ref(Prefab);
  _actId = 0;
  _taskArrs: readonly MinigameTaskRow[] = [];
  xscr: XScrollView | null = null;
  #state: () => TaskState = () => ({ claimed: [], progress: [] });
  #claim: ClaimTask = async () => false;

  initData(actId: number, rows: readonly MinigameTaskRow[], state: () => TaskState, claim: ClaimTask): void {
    this._actId = actId;
    this._taskArrs = rows;
    this.#state = state;
    this.#claim = claim;
    this.sortItem();
  }

  sortItem(): void {
    const { claimed, progress } = this.#state();
    this.xscr ??= new XScrollView(this.scroll);
    const rows = inOrder(this._taskArrs, claimed, progress);
    this.xscr.showRows(rows, this.item, MinigameTaskItem, (item, row) =>
      item.setData(this, row, progressOf(row, progress), claimed.includes(row.id)),
    );
  }

  /** A lost answer may have brought the reward all the same. */
  override refresh(): void {
    this.sortItem();
  }

  async claim(taskId: number): Promise<void> {
    const isGiven = await this.#claim(taskId);
    if (!isGiven || !this.valid) return;
    this.sortItem();
  }
}

export class MinigameTaskItem extends Component {
  label_tit = ref(Label);
  content = ref(Node);
  item = ref(Prefab);
  btn_goto = ref(Node);
  btn_receive = ref(Node);
  btn_aready = ref(Node);
  #taskView: MinigameTaskView | null = null;
  #id = 0;

  setData(view: MinigameTaskView, row: MinigameTaskRow, progress: number, isClaimed: boolean): void {
    const [, target] = row.condit;
    const isDone = progress >= target;
    this.#taskView = view;
    this.#id = row.id;
    this.label_tit.text = `${row.name}（${Math.min(progress, target)}/${target}）`;
    this.btn_goto.active = !isDone;
    this.btn_receive.active = isDone && !isClaimed;
    this.btn_aready.active = isDone && isClaimed;
    // Tables may leave an entry empty.
    const rewards = row.reward.filter(reward => reward?.length > 0);
    showRows(this.content, this.item, rewards, PropItem, (cell, reward) => cell.setData(reward));
  }

  async onClickGift(): Promise<void> {
    if (this.btn_receive.active) await this.#taskView?.claim(this.#id);
  }

  onClickGoto(): void {
    this.#taskView?.close();
  }
}
