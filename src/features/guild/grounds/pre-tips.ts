/*
 * Announces an activity of the guild grounds during the hour before it starts, with a countdown.
 * While enabled, it looks through the schedule at once and then every 10 seconds, and keeps the
 * row it found for the click. The countdown hides the notice by itself at zero, without waiting
 * for the next look.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ScheduleRow } from '#features/activities/rows';
import { dayNumber, HOUR, timeOn } from '#startup/game-calendar';
import { DRD } from '#state/drd';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt, setSprite } from '#state/utils';
import { countToZero } from '#ui/kit/count-down';
import { viewManage } from '#ui/views/view-manage';

/** Rows of the schedule for what happens on the grounds. */
const ROWS: readonly number[] = [1, 2];

/** What begins within the next hour. */
export class GuildPreTips extends Component {
  shown = ref(Node);
  icon = ref(Sprite);
  label = ref(Label);
  countdown = ref(Label);
  #next: ScheduleRow | undefined;

  override onEnable(): void {
    this.checkGuildActivityPreTips();
    this.schedule(this.checkGuildActivityPreTips, 10);
  }

  override onDisable(): void {
    this.unschedule(this.checkGuildActivityPreTips);
  }

  checkGuildActivityPreTips = (): void => {
    const now = getSecond();
    // `find` takes the first match in the order of the schedule, not the one that begins earliest.
    const next = sysData.sysActivity.activityScheduleConfigs.find(
      ({ id, gobuttonListID = 0, realTime }) =>
        ROWS.includes(id) &&
        sysData.sysFuncOpen.IsOpenFunction(gobuttonListID) &&
        isSoon(beginOf(realTime), now),
    );
    // Stored even when nothing was found, so that `onClick` can't act on a row from an earlier
    // look.
    this.#next = next;
    this.shown.active = !!next;
    if (!next) return;
    void setSprite(this.icon, DRD.icon.activityIcon + next.picture);
    this.label.text = next.name;
    // Also in the very second in which it begins.
    const end = () => {
      this.shown.active = false;
    };
    // The rest is worked out from the clock each time instead of being counted down from a stored
    // number, so it can't drift.
    countToZero(this.countdown, () => beginOf(next.realTime) - getSecond(), getTimeTxt, end);
  };

  onClick(): void {
    const { gobuttonListID = 0, des = '' } = this.#next ?? {};
    // It takes place right here.
    if (gobuttonListID === Functions.GUILD) viewManage.showTips(des);
    else sysData.sysFuncOpen.goHome(gobuttonListID);
  }
}

/** Its first hour of today, in server seconds. */
const beginOf = ([first = []]: ScheduleRow['realTime'] = []): number => timeOn(dayNumber(getSecond()), first);

/**
 * Both ends belong to it: a begin at 20:00 counts from 19:00:00 up to and including 20:00:00.
 */
const isSoon = (begin: number, now: number): boolean => now >= begin - HOUR && now <= begin;
