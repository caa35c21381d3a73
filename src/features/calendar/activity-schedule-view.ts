/*
 * Shows the scheduled activities in two lists, one for the rows of each day and one for those of
 * the week, with a help and a go button on each entry. The view fills itself at start: it filters
 * the rows by type and hands each item its row and the view. An item needs the view only to close
 * it after the player has been led away. Help opens the row's own help window or else a popup with
 * a text from the table kept here.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ScheduleRow } from '#features/activities/rows';
import { DRD } from '#state/drd';
import { openHelpWindow, setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { goToActivity } from './go-to';
import { ActivityScheduleType } from './rows';
import { scheduleRows } from './week';

/** What guild activities are about, by their rows. */
const descriptions: Record<number, { title: string; desc: string }> = {
  1: { title: '家族夺宝', desc: '在限定时间内进入公会领地，拾取随机掉\n落的神秘宝箱' },
  2: { title: '答题', desc: '和公会成员们共同抢答10道题目，用智\n慧和速度成为智多星吧' },
  3: {
    title: '讨伐家族BOSS',
    desc: '光之圣主正在有计划地在公会领地发动神圣\n的圣光攻击，是时候与同胞们一起为守卫\n公会而战了',
  },
  4: { title: '家族乱斗', desc: '在分路对抗的竞技场中已武会友，与其他\n公会一决高下' },
};

export class ActivitySchedulePopupView extends ViewObject {
  title = ref(Label);
  desc = ref(Label);

  init(kind: number): void {
    const { title, desc } = this.getActivityScheduleDesc(kind);
    this.title.text = title;
    this.desc.text = desc;
  }

  getActivityScheduleDesc(kind: number): { title: string; desc: string } {
    // An unknown kind gives empty texts, so the popup opens blank instead of failing.
    return descriptions[kind] ?? { title: '', desc: '' };
  }
}

export class ActivityScheduleItem extends Component {
  titile = ref(Label);
  time = ref(Label);
  icon = ref(Sprite);
  helpBtn = ref(Node);
  #row: ScheduleRow | null = null;
  #view: ActivityScheduleView | null = null;

  init(row: ScheduleRow, view: ActivityScheduleView): void {
    this.#row = row;
    this.#view = view;
    this.titile.text = row.name;
    this.time.text = row.time;
    // Either source of help is enough: row 3 without a `refId` has the button because of its text
    // above, row 5 without one has not.
    this.helpBtn.active = !!row.refId || row.id in descriptions;
    void setSprite(this.icon, DRD.icon.activityIcon + row.picture);
  }

  onclickHelp(): void {
    const { refId, id = 0 } = this.#row ?? {};
    // The help id goes first, even where the row also has a text above.
    if (refId) openHelpWindow(refId);
    else viewManage.open('view/activity/calendar/schedule_popup', view => view.init(id));
  }

  onclickGoto(): void {
    // Outside the hours of the row, or while its function is closed, `goToActivity` gives false
    // and the view stays open.
    if (this.#row && goToActivity(this.#row)) this.#view?.close();
  }
}

/** All activities with hours of their own: those of each day, and those of some days of the week. */
export class ActivityScheduleView extends HalfFullScreenView {
  daySrollView = ref(RowList);
  weekSrollView = ref(RowList);
  dayTitle = ref(Node);
  weekTitle = ref(Node);

  override start(): void {
    for (const [list, title, type] of [
      [this.daySrollView, this.dayTitle, ActivityScheduleType.DAY],
      [this.weekSrollView, this.weekTitle, ActivityScheduleType.WEEK],
    ] as const) {
      const rows = scheduleRows().filter(row => row.type === type);
      list.showRows(rows, ActivityScheduleItem, (item, row) => item.init(row, this));
      title.active = rows.length > 0;
      list.node.active = rows.length > 0;
    }
  }
}
