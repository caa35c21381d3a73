/*
 * Shows one sprint on several pages chosen by toggles. `initData` is the way in, either directly
 * or through `init`, which looks up the rest from the activity's id; it fills the title, awards,
 * gifts and tasks and starts on the tasks. Tasks are drawn from the player's record and again when
 * it changes, while the ranking is asked from the server each time its page is shown or refreshed.
 * The unit of the score, found through the group's `rank`, is used in the texts of both.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { Toggle } from '#engine/ui/toggle';
import { takeReward } from '#features/activities/records';
import type { ActivityRow } from '#features/activities/rows';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { changeNumToK, getSecond, showRedPoint } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { CommonRankItem } from '#ui/common/ranks/common-rank-item';
import { RankRewardItem } from '#ui/common/ranks/rank-reward-item';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ActivityRankPromoteGift } from './activity-rank-promote-gift';
import { reachedInRound, shownTasks, stateOf } from './rounds';
import { type SprintGroupRow, SprintTask, type SprintTaskRow } from './rows';

/**
 * Positions in `toggles`, and also the numbers that the toggles' click events carry as text.
 */
const TASKS = 0;
const RANKING = 2;
/** Places of the ranking that are shown. */
const PLACES = 50;

/** One sprint: its tasks round by round, its ranking, and its gifts. */
export class ActivityRankPromoteView extends ActivityViewObject {
  title = ref(Label);
  timeTxt = ref(Label);
  /** What the player has reached. */
  reachedTxt = ref(Label);
  toggles = refs(Toggle);
  tasks = ref(RowList);
  awards = ref(RowList);
  ranking = ref(RowList);
  /** Nobody has done enough for a place. */
  nobody = ref(Node);
  selfRank = ref(Label);
  gifts = ref(ActivityRankPromoteGift);
  info: SprintGroupRow | null = null;
  endTime = 0;

  override onLoad(): void {
    overallEventTarget.on('ActivityRecordChange', this.#recordChanged, this);
  }

  /** For who knows the activity alone. */
  override init(activityId: number): void {
    const activity = sysData.sysActivity.activityConfigs.get(activityId);
    // The activity's first client value is the id of its group. If either row is not found, the
    // page is not filled.
    const group = sysData.sysActRankPromote.getGroupConfById(activity?.clientData?.[0] ?? 0);
    const endTime = playerData.activityData.activityTimeMap.get(activityId) ?? 0;
    if (activity && group) this.initData(group, activity, endTime);
  }

  initData(group: SprintGroupRow, activity: ActivityRow, endTime: number): void {
    // This has to be `super.init`: the override above calls `initData`, so going through it would
    // never end.
    super.init(activity.id);
    // Set before the tasks are drawn, as `#showTasks` returns at once without it and `#unit` would
    // be empty.
    this.info = group;
    this.endTime = endTime;
    this.title.text = group.name;
    this.gifts.setData(group, activity);
    const awards = sysData.sysActRankPromote.getRankConfById(group.id) ?? [];
    this.awards.showRows(awards, RankRewardItem, (item, award, i) => item.setData(i, award));
    // The list that leads here closes the page at the end.
    countDown(this.timeTxt, () => this.endTime - getSecond());
    this.#showTasks();
    this.#show(TASKS);
  }

  override refresh(): void {
    // Only what is in view is asked for again, which spares the server the other request.
    if (this.toggles[RANKING]!.checked) void this.#showRanking();
    if (this.gifts.node.activeInScene) void this.gifts.askPlayers();
  }

  onClickToggle(_event: ClickEvent, page: string): void {
    this.#show(Number(page));
  }

  #show(shown: number): void {
    // Also needed for the call from `initData`, where no tap has checked the toggle.
    this.toggles[shown]!.checked = true;
    if (shown === RANKING) void this.#showRanking();
  }

  #recordChanged = (actId: number): void => {
    // The event comes for any activity's record, not only for this one.
    if (actId === this._activityId) this.#showTasks();
  };

  get #unit(): string {
    return sysData.sysActivity.getSysRankConf(this.info?.rank ?? 0)?.txt ?? '';
  }

  // Tasks

  #showTasks(): void {
    const { sysActRankPromote: tables } = sysData;
    const record = playerData.actRankPromote.getActMsgVo(this._activityId);
    if (!record || !this.info) return;
    const group = this.info.id;
    // The second value is the number of rounds.
    const [, rounds] = tables.getTaskListByAid(group);
    // The record's round may lie past the last one: 4 with 3 rounds is shown as 3.
    const round = Math.min(record.round, rounds);
    // A copy with the limited round, so that the shared record is not changed.
    const reached = reachedInRound(tables, group, { ...record, round });
    this.reachedTxt.text = `第${round}/${rounds}轮  ${this.#unit}：${changeNumToK(reached, 1)}`;
    // Judged by the record itself, whose round is not limited, unlike the rows and the progress.
    const state = (row: SprintTaskRow) => stateOf(tables, row, record);
    const rows = inOrder(shownTasks(tables, group, round), state);
    this.tasks.showRows(rows, ActivityEveryDaySVItem1, (item, row) => {
      // Only ordinary tasks have progress and a way to go. The progress stops at the goal: 50
      // reached of 45 reads `45/45`.
      const isTask = row.task === SprintTask.ordinary;
      item.setData({
        title: this.#titleOf(row),
        rewards: row.rewards,
        state: state(row),
        tips: isTask ? `${Math.min(reached, row.condition)}/${row.condition}` : '',
        way: isTask ? '前往' : '',
        // The state is worked out at the tap, so a change made to this record since the drawing
        // counts.
        tapped: () => this.#tap(row, state(row)),
      });
    });
    const isRed = playerData.actRankPromote.redActivityById(group, this._activityId);
    showRedPoint(this.toggles[TASKS]!.node, isRed);
  }

  #titleOf({ task, condition }: SprintTaskRow): string {
    if (task === SprintTask.welfare) return '冲榜福利';
    return task === SprintTask.openRound ? '完成本轮全部任务' : `${this.#unit}达到${condition}`;
  }

  /**
   * What can be claimed is taken; in any other state the tap leads to the function that the group
   * names.
   */
  #tap({ id }: SprintTaskRow, state: TaskState): unknown {
    if (state === TaskState.claimable) return takeReward(this._activityId, 1, id);
    return sysData.sysFuncOpen.goHome(this.info!.functionId);
  }

  // Ranking

  async #showRanking(): Promise<void> {
    const reply = await gameApi.activityApi.onRankGet(this._activityId, 0, PLACES);
    // Without an answer the old rows stay. The page may also be gone by now.
    if (!reply || !this.valid) return;
    // Ranks in `valueStr` count from 1 and the rows from 0, so `4` becomes 3 below.
    const { list = [], selfRank = 0 } = reply;
    const label = `${this.#unit}：`;
    // Places for which nobody has done enough stay free.
    this.ranking.showRows(list, CommonRankItem, (item, entry) =>
      item.setData(Number(entry.valueStr) - 1, entry, label),
    );
    this.nobody.active = list.length === 0;
    // The answer knows the score only of those who have a place.
    const { condition = 0 } = playerData.actRankPromote.getActMsgVo(this._activityId) ?? {};
    // A rank of 0 means no place and reads 未上榜.
    this.selfRank.text = `我的排名：${selfRank || '未上榜'}  ${label}${changeNumToK(condition, 1)}`;
  }
}
