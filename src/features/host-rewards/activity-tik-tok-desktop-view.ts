/*
 * Lists the rewards for starting the game from the desktop and lets the player claim them. The
 * view works out a state for each row from tiktokData, puts the rows in order and hands each to a
 * cell. A cell's button goes back through the view's getAward to tiktokData.claim. A claim that
 * succeeds tells the tiktok red point, which the view watches with init as its callback, so the
 * list is drawn anew from the changed data.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { host } from '#host/current';
import { CCWarn } from '#startup/cc-log';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed, watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { TaskState } from '#state/task-progress';
import { setNodeGray, showRedPoint } from '#state/utils';
import { inOrder } from '#ui/activities/every-day-item';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { inHostWords } from './host-words';
import { StartPlace } from './start-place';
import type { HostRewardRow } from './sys-seven-sign';

/** Rows with fewer rewards need no scrolling. */
const SCROLLS_FROM = 5;

interface DesktopTask {
  row: HostRewardRow;
  state: TaskState;
}

/** A reward for so many days. */
export class ActivityTikTokAwardItem extends Component {
  getAwardBtn = ref(Node);
  /** Within the button: the days are not met yet, and they are. */
  no = ref(Node);
  yes = ref(Node);
  title = ref(Label);
  awardSV = ref(ScrollView);
  awards = ref(Node);
  getRewardTips = ref(Node);
  #task!: DesktopTask;
  #view!: ActivityTikTokDesktopView;
  #place: StartPlace = StartPlace.desktop;

  init(task: DesktopTask, view: ActivityTikTokDesktopView, place: StartPlace): void {
    this.#task = task;
    this.#view = view;
    this.#place = place;
    const { row, state } = task;
    // Running gives a grey button with `no`, claimable a button with `yes` and a red point,
    // claimed no button but the tips.
    this.no.active = state === TaskState.running;
    this.yes.active = state !== TaskState.running;
    this.getAwardBtn.active = state !== TaskState.claimed;
    setNodeGray(this.getAwardBtn, state === TaskState.running);
    this.getRewardTips.active = state === TaskState.claimed;
    this.title.text = inHostWords(row.name);
    PropItem.showItems(this.awards, row.reward);
    this.awardSV.enabled = row.reward.length >= SCROLLS_FROM;
    showRedPoint(this.getAwardBtn, state === TaskState.claimable);
  }

  async onclickGetAward(): Promise<void> {
    const { row, state } = this.#task;
    // The grey button still answers taps: before the days are met it shows the row's name as a tip
    // and asks the server nothing.
    if (state === TaskState.running) {
      viewManage.showTips(inHostWords(row.name));
      return;
    }
    // The red point goes before the answer comes. It returns only if the claim was refused and the
    // cell still exists.
    showRedPoint(this.getAwardBtn, false);
    const isTaken = await this.#view.getAward(this.#place, row);
    if (!isTaken && this.valid) showRedPoint(this.getAwardBtn, true);
  }
}

/** Rewards for starting the game from the desktop on more and more days. */
export class ActivityTikTokDesktopView extends HomeEnterViewObject {
  tikTokDesktopLoginTips = ref(Label);
  tikTokDesktopSV = ref(ScrollView);
  tikTokDesktopItem = ref(Prefab);
  addBtn = ref(Node);
  /** Where only the host's own menu can do it. */
  menuHint = ref(Node);
  #list: XScrollView | null = null;

  override onLoad(): void {
    watchDots(this, () => this.init(), [RedPointType.tiktok]);
    // Just one of the two shows: the button where the host can add a shortcut, else the hint.
    this.addBtn.active = !!host.shortcuts?.add;
    this.menuHint.active = !this.addBtn.active;
  }

  override onDestroy(): void {
    tellRed(RedPointType.tiktok);
  }

  override init(): void {
    // The label shows one day fewer than were counted: 4 reads as 3. With 0 or 1 counted it is
    // hidden.
    const days = Math.max(0, playerData.tiktokData.daysOf(StartPlace.desktop) - 1);
    this.tikTokDesktopLoginTips.text = `已累计登陆${days}天`;
    this.tikTokDesktopLoginTips.node.active = days > 0;
    // Made on the first call and kept, since each change of the red point comes through here
    // again.
    this.#list ??= new XScrollView(this.tikTokDesktopSV);
    this.#list.showRows(
      this.getTikTokDesktopTaskList(),
      this.tikTokDesktopItem,
      ActivityTikTokAwardItem,
      (item, task) => item.init(task, this, StartPlace.desktop),
    );
  }

  /** What can be claimed comes first, what has been claimed last. */
  getTikTokDesktopTaskList(): DesktopTask[] {
    const { tiktokData } = playerData;
    const days = tiktokData.daysOf(StartPlace.desktop);
    const tasks = tiktokData.rowsOf(StartPlace.desktop).map((row): DesktopTask => {
      // Asked first, because the days still suffice after a claim and the row would otherwise
      // count as claimable again.
      if (tiktokData.checkTikTokLoginRewardState(StartPlace.desktop, row.id))
        return { row, state: TaskState.claimed };
      // Measured by the full count, not by the smaller number in the label: 4 counted days meet a
      // task of 4.
      return { row, state: days >= row.task ? TaskState.claimable : TaskState.running };
    });
    // The sort works in place, but on the new array that map has made, so the table in sysData
    // keeps its order.
    return inOrder(
      tasks.sort((a, b) => a.row.id - b.row.id),
      ({ state }) => state,
    );
  }

  getAward(place: StartPlace, row: HostRewardRow): Promise<boolean> {
    return playerData.tiktokData.claim(place, row);
  }

  onclickAddDesktop(): void {
    cvSdk.pxInstallShortcut({
      success: () => viewManage.showTips('添加桌面快捷方式成功'),
      fail: error => CCWarn('desktop shortcut:', error),
    });
  }
}
