import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ScheduleRow } from '#features/activities/rows';
import { checkActivityScheduleTime } from '#features/activities/schedule';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { calendarEntries, calendarEntry } from '#state/slots/calendar';
import { getWeekDay, openHelpWindow, setSprite, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { viewManage } from '#ui/views/view-manage';
import { goToActivity } from './go-to';
import { RunningActivity, runningActivities } from './running-activity';
import {
  type Bar,
  contestBars,
  getDayActivity,
  getDisplayActivity,
  getWeekSort,
  longBars,
  timeList,
  weekText,
} from './week';

const DAY_WIDTH = 110;
/** Between neighbours. */
const GAP = 6;
/** Beside its name. */
const MARGIN = 8;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** An activity on the day on which it takes place, or on which its run of days begins. */
export class ActivityCalendarTimeItem extends Component {
  /** On other days and on today's. */
  actName = ref(Label);
  actName1 = ref(Label);
  ground = ref(Node);
  ground1 = ref(Node);
  #row: ScheduleRow | null = null;

  init(row: ScheduleRow, isToday: boolean, days = 1, text = row.name): void {
    this.#row = row;
    const width = days * DAY_WIDTH - GAP;
    for (const [part, isShown, margin] of [
      [this.actName.node, !isToday, MARGIN],
      [this.ground, !isToday, 0],
      [this.actName1.node, isToday, MARGIN],
      [this.ground1, isToday, 0],
    ] as const) {
      part.active = isShown;
      part.width = width - 2 * margin;
    }
    this.actName.text = text;
    this.actName1.text = text;
    this.node.width = width;
    this.node.setPosition(((days - 1) * DAY_WIDTH) / 2, 0);
  }

  onclickActivityTips(): void {
    const row = this.#row;
    if (!row) return;
    viewManage.shortLoad('view/activityCalendarTipsView', view => {
      view.show();
      view.init(row);
    });
  }
}

/** A day of the calendar. */
export class ActivityCalendarDayItem extends Component {
  /** For each time of the list, then for what goes on for days, and the last one for the contest. */
  aCTimeBtnList = refs(ActivityCalendarTimeItem);
  longLine = ref(Node);
  week = ref(Label);
  todayWeek = ref(Label);
  choice = ref(Node);

  init(day: number, isToday: boolean): void {
    this.choice.active = isToday;
    this.week.node.active = !isToday;
    this.todayWeek.node.active = isToday;
    this.week.text = weekText[day]!;
    this.todayWeek.text = `${weekText[day]}\n（今天）`;
    const rows = getDayActivity(day);
    for (const [i, button] of this.aCTimeBtnList.entries()) {
      const row = rows[i];
      button.node.active = !!row;
      if (row) button.init(row, isToday);
    }
  }

  setSpecailBtn({ row, days }: Bar): void {
    this.#showBar(-2, row, days, calendarEntry(row.id).bar?.(days));
  }

  setSpecailActiveBtn({ row, days }: Bar): void {
    this.#showBar(-1, row, days);
  }

  #showBar(place: number, row: ScheduleRow, days: readonly number[], text?: string): void {
    const button = this.aCTimeBtnList.at(place)!;
    button.node.active = true;
    button.init(row, days.includes(getWeekDay()), days.length, text);
  }
}

/** What is on today, or comes next. */
export class ActivityCalendarDetailItem extends Component {
  titile = ref(Label);
  time = ref(Label);
  icon = ref(Sprite);
  gotoBtn = ref(Node);
  openning = ref(Node);
  helpBtn = ref(Node);
  #row: ScheduleRow | null = null;

  override onLoad(): void {
    watchDots(this, () => this.updateRedPoint());
  }

  /** `day` for what begins on another one. */
  init(row: ScheduleRow, day = getWeekDay()): void {
    this.#row = row;
    this.titile.text = row.name;
    const isNow = day === getWeekDay() && checkActivityScheduleTime(row);
    this.openning.active = isNow;
    if (isNow) this.time.text = '活动进行中';
    else this.time.text = day === getWeekDay() ? row.time : `${weekText[day]}开始`;
    this.helpBtn.active = !!row.refId;
    void setSprite(this.icon, DRD.icon.activityIcon + row.picture);
    this.updateRedPoint();
  }

  /** Outside its hours the button leads nowhere. */
  updateRedPoint(): void {
    const row = this.#row;
    if (!row) return;
    const isRed = checkActivityScheduleTime(row) && playerData.actCalendarData.isRed(row.id);
    showRedPoint(this.gotoBtn, isRed);
  }

  onclickHelp(): void {
    openHelpWindow(this.#row?.refId);
  }

  onclickGoto(): void {
    if (this.#row) goToActivity(this.#row);
  }
}

/** The activities of the next seven days. */
export class ActivityCalendarView extends HomeEnterViewObject {
  acDaySV = ref(Node);
  acDayItem = ref(Prefab);
  actItem = ref(ActivityCalendarDetailItem);
  timeTab = refs(Label);
  longTab = ref(Node);
  /** Activities that run for days, which have no place in the timetable. */
  running = ref(RowList);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('updateDayAlarmClock', () => this.init());
    // The activities of a new day come a little later.
    on('HomeEnterUpdate', () => this.#show());
  }

  /** What is on leads to the guild, and from there back to here. */
  override canBeRefilled(): boolean {
    return true;
  }

  /** Again once the server has said what it alone knows of some days. */
  override init(): void {
    this.#show();
    const asked = [...calendarEntries().values()].flatMap(({ fetch }) => fetch?.() ?? []);
    if (asked.length > 0) void Promise.all(asked).then(() => this.valid && this.#show());
  }

  #show(): void {
    for (const [i, label] of this.timeTab.entries()) {
      const [hour, minute] = timeList[i]!;
      label.text = `${twoDigits(hour)}:${twoDigits(minute)}`;
    }
    this.#showDays();
    this.running.showRows(runningActivities(), RunningActivity, (entry, id) => entry.init(id));
    const shown = getDisplayActivity();
    const [contest] = contestBars();
    this.actItem.node.active = !!(shown || contest);
    if (shown) this.actItem.init(shown);
    else if (contest) this.actItem.init(contest.row, contest.days[0]);
  }

  /** Bars begin on their first day and lie over the next ones: so the last day is drawn first. */
  #showDays(): void {
    this.acDaySV.destroyAllChildren();
    const week = getWeekSort();
    const items = new Map<number, ActivityCalendarDayItem>();
    for (const [i, day] of [...week.entries()].reverse()) {
      const node = instantiate(this.acDayItem);
      this.acDaySV.addChild(node);
      node.setPosition((i - (week.length - 1) / 2) * DAY_WIDTH, 0);
      const item = node.getComponent(ActivityCalendarDayItem)!;
      item.init(day, i === 0);
      items.set(day, item);
    }
    const long = longBars();
    for (const node of [this.longTab, ...[...items.values()].map(({ longLine }) => longLine)])
      node.active = long.length > 0;
    for (const bar of long) items.get(bar.days[0]!)?.setSpecailBtn(bar);
    for (const bar of contestBars()) items.get(bar.days[0]!)?.setSpecailActiveBtn(bar);
  }

  onclickSchedule(): void {
    viewManage.open('view/activity/calendar/schedule');
  }
}
