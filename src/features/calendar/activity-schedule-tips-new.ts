/*
 * Pulses a tip for the first schedule row, of two particular ids, whose function is open, whose
 * hours are now and whose feature does not call it off. A check runs at start, on three events
 * and, within a second, when the shown row stops running; it either opens the tip for the row it
 * finds or closes it. `curConfig` ties this together: it is set while the tip shows and null
 * otherwise, and a click leads to the place of that row.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ScheduleRow } from '#features/activities/rows';
import { checkActivityScheduleTime } from '#features/activities/schedule';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { calendarEntry } from '#state/slots/calendar';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { enter } from './go-to';
import { scheduleRows } from './week';

/** Rows of the guild's treasure hunt and of its quiz. */
const TREASURE = 1;
const QUIZ = 2;

/** Beckons as long as a guild activity is on that does not last long. */
export class ActivityScheduleTipsNew extends Component {
  nodeTips = ref(Node);
  nodeTween = ref(Node);
  iconTips = ref(Sprite);
  txtTips = ref(Label);
  /** The shown one. */
  curConfig: ScheduleRow | null = null;

  override start(): void {
    for (const event of ['QuizContestEnd', 'QuizContestGetBasic', 'UpdateGuildBox'] as const)
      overallEventTarget.on(event, this.checkActivityScheduleTips, this);
    this.schedule(this.#lookForEnd, 1);
    this.checkActivityScheduleTips();
  }

  /** Only those who take part are told when it is over. */
  #lookForEnd = (): void => {
    if (this.curConfig && !isRunning(this.curConfig)) this.checkActivityScheduleTips();
  };

  checkActivityScheduleTips(): void {
    const row = scheduleRows().find(isRunning);
    if (row) this.openActivityScheduleTips(row);
    else this.closeActivityScheduleTips();
  }

  openActivityScheduleTips(row: ScheduleRow): void {
    // Closing first stops the endless tween of the row shown before and puts the scale back to 1,
    // so that a second call does not stack two pulses on the node. It also clears `curConfig`,
    // hence the assignment has to come after.
    this.closeActivityScheduleTips();
    this.curConfig = row;
    this.txtTips.text = row.name;
    void setSprite(this.iconTips, DRD.icon.activityIcon + row.picture);
    this.nodeTips.active = true;
    tween(this.nodeTween)
      .to(0.3, { scale: 1.2 })
      .to(0.3, { scale: 1 })
      .to(0.3, { scale: 1.2 })
      .to(0.3, { scale: 1 })
      .delay(1)
      .repeatForever()
      .start();
  }

  closeActivityScheduleTips(): void {
    this.curConfig = null;
    stopTweens(this.nodeTween);
    this.nodeTween.setScale(1);
    this.nodeTips.active = false;
  }

  btnTipsClick(): void {
    if (this.curConfig) enter(this.curConfig);
  }
}

function isRunning(row: ScheduleRow): boolean {
  const { id, gobuttonListID = 0 } = row;
  if (id !== TREASURE && id !== QUIZ) return false;
  if (!sysData.sysFuncOpen.IsOpenFunction(gobuttonListID) || !checkActivityScheduleTime(row)) return false;
  // A feature without `isOn` counts as on, so that the hours alone decide for it.
  return calendarEntry(id).isOn?.() ?? true;
}
