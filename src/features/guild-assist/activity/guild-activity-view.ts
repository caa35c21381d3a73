/*
 * Shows today's activity of the guild on a track of rewards, yesterday's as text, and the tasks
 * that raise it as a list. All drawing goes through #show, which reads playerData afresh; refresh,
 * two events and a claimed reward lead there. A claim is written to playerData before the view is
 * drawn again.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import { openHelpWindow } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { Track } from '#ui/kit/track';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { openLog } from '../bargain/guild-assist-page';
import { GuildAssistItem } from './guild-assist-item';

/** What makes the guild active, and what all its members get for that. */
export class GuildActivityView extends HalfFullScreenView {
  track = ref(Track);
  tasks = ref(RowList);
  yesterday = ref(Label);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['GuildAssistStateChange', 'TaskUpdate'] as const) on(event, this.#show);
    closeWithGuild(this);
  }

  override onEnable(): void {
    this.refresh();
  }

  /**
   * Draws at once from what is known and again when the answer is in, so the view isn't empty
   * while it waits.
   */
  override refresh(): void {
    this.#show();
    void playerData.guildAssist.requestActivityInfo().then(this.#show);
  }

  #show = (): void => {
    // An answer may arrive after the view is gone, and its nodes must not be touched then.
    if (!this.valid) return;
    const { guildTodayActive, guildYesterdayActive, activityScoreDic } = playerData.guildAssist;
    // A step counts as claimed when its id has a 1 in activityScoreDic; an id without an entry is
    // unclaimed.
    const steps = sysData.sysGuild.guildAssistDayReward.map(({ id, value, reward }) => ({
      id,
      at: value,
      reward,
      isClaimed: activityScoreDic[id] === 1,
    }));
    this.track.show(guildTodayActive, steps, ({ id }) => this.#claim(id));
    this.yesterday.text = `昨日公会活跃${guildYesterdayActive}`;
    const rows = (sysData.sysCodex.getTaskArray(TaskType.guildAssist) ?? []).map(row => ({
      row,
      ...taskProgress(row, playerData.guildAssist.checkTaskExpByTaskId(row.taskid)),
    }));
    const order = [TaskState.claimable, TaskState.running, TaskState.claimed];
    // Claimable tasks go first, then running ones, then claimed ones. The sort is stable, so tasks
    // in the same state keep the order of the table.
    rows.sort((a, b) => order.indexOf(a.state) - order.indexOf(b.state));
    this.tasks.showRows(rows, GuildAssistItem, (cell, { row, done, target, state }) =>
      cell.setData(row, done, target, state === TaskState.claimed, this),
    );
  };

  async #claim(id: number): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_guildPlayerHandler_onGetScoreReward, { id });
    // Without a reply nothing is recorded, and the step stays as it was.
    if (!reply) return;
    playerData.guildAssist.activityScoreDic[id] = 1;
    playerData.bag.showCommonReward(reply.rewards);
    this.#show();
  }

  onClickLog(): void {
    openLog(1);
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.guildAssistAct);
  }
}
