/*
 * Draws one score reward and turns taps on it into calls on the page that owns it. The page calls
 * init for each row whenever it draws its list, and init keeps both row and page for the handlers.
 * Before that the handlers find null and do nothing or fall back to 0. Claims and the way to the
 * system both go through the page.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import type { ActiveScoreRow } from '#features/activities/rows';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { ActiveTaskStatus } from './active-data';
import type { ActivityActiveView } from './active-view';

const ENOUGH = '#2fae5a';
const TOO_LITTLE = '#e74f47';

/** A reward for the score of one day. */
export class ActivityActiveItem extends Component {
  items = ref(Node);
  score = ref(RichText);
  getBtn = ref(Node);
  gotoBtn = ref(Node);
  /** In place of the way to a score of a day that has passed or is still to come. */
  notFinish = ref(Node);
  received = ref(Node);
  #row: ActiveScoreRow | null = null;
  #view: ActivityActiveView | null = null;

  init(row: ActiveScoreRow, view: ActivityActiveView): void {
    this.#row = row;
    this.#view = view;
    PropItem.showItems(this.items, row.reward);
    const { activityActiveData } = playerData;
    const status = activityActiveData.getActiveTaskStatus(view.actId, row);
    // An unreached score is not enough to choose the node: a row of today leads to the system, a
    // row of another day shows notFinish.
    const isToday = row.day === activityActiveData.getActiveDay(view.actId);
    this.getBtn.active = status === ActiveTaskStatus.FINISH;
    this.gotoBtn.active = status === ActiveTaskStatus.NO_FINISH && isToday;
    this.notFinish.active = status === ActiveTaskStatus.NO_FINISH && !isToday;
    this.received.active = status === ActiveTaskStatus.GET_REWARD;
    const { name = '积分', score = 0 } = row;
    const reached = activityActiveData.scoreFor(view.actId, row);
    // Reaching the score exactly is enough: 200 of 200 is green, 120 of 200 is red.
    const colour = reached >= score ? ENOUGH : TOO_LITTLE;
    // A row that asks for no score shows its name alone.
    this.score.text = score === 0 ? name : `${name} (<color=${colour}>${reached}</color>/${score})`;
  }

  onclickGetReward(): Promise<void> | undefined {
    return this.#row ? this.#view?.getActiveTaskReward(this.#row) : undefined;
  }

  onclickTips(): void {
    const today = playerData.activityActiveData.getActiveDay(this.#view?.actId ?? 0);
    // A day still to come gets the second text, since only days before today have expired.
    viewManage.showTips((this.#row?.day ?? 0) < today ? '奖励已过期' : '积分不足');
  }

  onclickGoto(): void {
    this.#view?.onclickGoto();
  }
}
