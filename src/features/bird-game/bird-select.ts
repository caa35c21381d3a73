/*
 * Shows the page of one bird activity and opens its task, ranking and help windows. `init` starts
 * the countdown, and `refresh` writes into the shared `sysBird` which activity is on before it
 * updates the panel and the red dot. Task rows and progress are read anew from the player's record
 * when asked for, so nothing is cached here that could grow stale.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { hasTaskLeft } from '#features/minigames/tasks';
import { secondsLeftIn } from '#state/activities';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { AggSubActivityView } from '#ui/activities/agg-sub-activity-view';
import { countDown } from '#ui/kit/count-down';
import { viewManage } from '#ui/views/view-manage';
import { BirdDiffcultyView } from './bird-diffculty-view';
import { BirdOption } from './rows';

/** The entry of the bird game: a page among the activities of the day, and the game of the park. */
export class BirdSelect extends AggSubActivityView {
  panel = ref(BirdDiffcultyView);
  timeTxt = ref(Label);
  taskRed = ref(Node);

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    countDown(this.timeTxt, () => secondsLeftIn(actId));
  }

  override refresh(): void {
    const { sysBird } = sysData;
    sysBird.activityId = this._actId;
    // Without a parent activity, an id of 0, this is the game of the park.
    sysBird.isDailyGame = this._parentActId === 0;
    this.panel.updateGame();
    const { claimed, progress } = this.#tasks();
    this.taskRed.active = hasTaskLeft(this.#rows, claimed, progress);
  }

  get #rows() {
    // A group without tasks gives an empty list.
    return sysData.sysBird.confBirdTask.get(playerData.minigameBirdData.group) ?? [];
  }

  #tasks = () => {
    const { taskReward: claimed, todayIntoNum, todayScore, totalScore } = playerData.minigameBirdData;
    // The order has to match `birdProgress`: flights today, points today, points of the run.
    return { claimed, progress: [todayIntoNum, todayScore, totalScore] };
  };

  onClickTask(): void {
    const claim = async (taskId: number) =>
      !!(await playerData.minigameBirdData.requestActivityOption(BirdOption.claimTask, 0, 0, taskId));
    // The window gets the function `#tasks`, not its result, so it can ask again after a claim.
    viewManage.open(DRD.viewObject.minigameBirdTask, view =>
      view.initData(this._actId, this.#rows, this.#tasks, claim),
    );
  }

  onClickRank(): void {
    const { minigameBirdData: bird } = playerData;
    viewManage.open(DRD.viewObject.minigameRank, view =>
      view.initData(this._actId, 0, sysData.sysBird.getRankBands(bird.group), '积分', true, bird.totalScore),
    );
  }

  onClickHelp(): void {
    openHelpWindow(this._parentActId ? HELP_VIEW_ID.birdGame : HELP_VIEW_ID.minigame_bird);
  }
}
