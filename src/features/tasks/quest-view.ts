/*
 * Shows three lists of tasks behind tabs, gives each list a link back to this view, redraws a list
 * on refresh while it is on screen, and marks each tab whose list has a reward to claim.
 */
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuestObj, QuestObjAchievement, QuestObjWeek } from './quest-obj';
import { questReds } from './quests';

/** Tasks of the day and of the week, and achievements. */
export class QuestView extends FullScreenView {
  tabs = refs(Toggle);
  day = ref(QuestObj);
  week = ref(QuestObjWeek);
  achievements = ref(QuestObjAchievement);

  override onLoad(): void {
    for (const list of [this.day, this.week, this.achievements]) list.questView = this;
  }

  override onEnable(): void {
    this.isBtnRed();
  }

  /** The other pages are drawn as they open. */
  override refresh(): void {
    for (const list of [this.day, this.week, this.achievements]) if (list.node.activeInScene) list.init();
  }

  isBtnRed(): void {
    const { quest, questWeek, questAchievement } = questReds();
    // The index picks the tab, so this order must match that of the tabs: day, week, achievements.
    for (const [i, isRed] of [quest, questWeek, questAchievement].entries())
      showRedPoint(this.tabs[i]!.node, isRed);
  }
}
