import type { ActivityEntry } from '#messages/records/activity';
import type { PlayerShow } from '#messages/records/player-show';
import { type Activity, groupOf, hasActivityDot } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { ActivityListView } from './screen/activity-list-view';

declare module '#state/player-data' {
  interface PlayerData {
    activityData: ActivityListData;
  }
}

const SHOWN_BEFORE = -1;
const OUTDATED = 'outdated';
const NOTHING: Activity = {
  actId: 0,
  actType: 0,
  openTime: 0,
  endTime: 0,
  closeTime: 0,
  cycleTime: 0,
  redPoint: 0,
};

/** The activities that run, for the whole client. */
export class ActivityListData {
  /** By id, in the order of the server's list. */
  readonly activityMap = new Map<number, Activity>();
  /** When they end, in server seconds. */
  readonly activityTimeMap = new Map<number, number>();
  readonly activityOpenTimeMap = new Map<number, number>();
  /** Whom the server has named in an activity, by its id and by the round. */
  readonly luckyPlayers: Record<number, Readonly<Record<number, PlayerShow>>> = {};
  /** There as long as the home screen is. */
  activityListView: ActivityListView | null = null;
  /** When the list will be out of date, in server seconds. */
  nextChange = Number.POSITIVE_INFINITY;
  /** What the last list said, but for the dots. */
  #known = '';

  checkActivityChange(list: readonly ActivityEntry[]): boolean {
    return this.#known !== textOf(list);
  }

  /** Something may have been missed: the next list counts, whatever it says. */
  forget(): void {
    this.#known = '';
  }

  /** Gives those that are new, or have begun anew. What opens later, or again, is only waited for. */
  replace(list: readonly ActivityEntry[]): Activity[] {
    const isOld = this.#known !== '';
    const before = new Map(this.activityTimeMap);
    const rows = sysData.sysActivity.activityConfigs;
    const now = getSecond();
    const listed = list
      // One without a time to close stays as long as it is listed.
      .map((entry): Activity => ({ ...NOTHING, ...entry, closeTime: entry.closeTime || Infinity }))
      .filter(({ actId }) => rows.has(actId));
    const running = listed.filter(
      ({ actId, openTime, closeTime }) =>
        closeTime > now && (openTime <= now || rows.get(actId)?.cycleTime === SHOWN_BEFORE),
    );
    this.#fill(running);
    this.#known = textOf(list);
    const changes = listed.flatMap(({ openTime, closeTime, cycleTime }) => [openTime, closeTime, cycleTime]);
    this.nextChange = Math.min(...changes.filter(time => time > now), Number.POSITIVE_INFINITY);
    return running.filter(({ actId, endTime }) => !isOld || before.get(actId) !== endTime);
  }

  /** Takes out what is over. */
  endOld(): void {
    this.#fill([...this.activityMap.values()].filter(({ closeTime }) => closeTime > getSecond()));
    this.nextChange = Number.POSITIVE_INFINITY;
    this.#known = OUTDATED;
  }

  /** Whether something waits behind an activity that gathers others. */
  checkAggActivityRed(activityId: number): boolean {
    return membersOf(activityId).some(id => {
      const activity = this.activityMap.get(id);
      return activity !== undefined && hasActivityDot(activity);
    });
  }

  #fill(running: readonly Activity[]): void {
    // The records of what has ended, or begun anew, are worth nothing.
    const ends = new Map(running.map(({ actId, endTime }) => [actId, endTime]));
    for (const [id, endTime] of this.activityTimeMap) {
      if (ends.get(id) === endTime) continue;
      delete playerData.actAlchemyData[id];
      delete this.luckyPlayers[id];
    }
    for (const map of [this.activityMap, this.activityTimeMap, this.activityOpenTimeMap]) map.clear();
    for (const activity of running) {
      this.activityMap.set(activity.actId, activity);
      this.activityTimeMap.set(activity.actId, activity.endTime);
      this.activityOpenTimeMap.set(activity.actId, activity.openTime);
    }
  }
}

const textOf = (list: readonly ActivityEntry[]): string =>
  JSON.stringify(
    list.map(({ actId, openTime, endTime, closeTime }) => [actId, openTime, endTime, closeTime]),
  );

/** The activities that another one gathers, in their order and whether they run or not. */
export function membersOf(activityId: number): readonly number[] {
  const { sysActivity, sysActGeneric } = sysData;
  const group = groupOf(activityId);
  switch (sysActivity.activityConfigs.get(activityId)?.modelId) {
    case ACTIVITY_MODE_TYPE.ALCHEMICAL_RALLY:
      return sysActGeneric.activityGenericRef[group]?.activityGroup ?? [];
    case ACTIVITY_MODE_TYPE.ACTIVITY_ENTRY_41:
    case ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_42:
      return (sysActGeneric.activityGenericPanelRefMap.get(group) ?? []).map(({ activity }) => activity);
    default:
      return [];
  }
}

/** The activity that gathers this one, if there is any; of several one that runs. */
export function activityAround(activityId: number): number | undefined {
  const around = [...sysData.sysActivity.activityConfigs.keys()].filter(id =>
    membersOf(id).includes(activityId),
  );
  return around.find(id => playerData.activityData.activityMap.has(id)) ?? around[0];
}

/** Those that run now. */
export const runningMembersOf = (activityId: number): number[] =>
  membersOf(activityId).filter(id => playerData.activityData.activityMap.has(id));

const gathering: ReadonlySet<number> = new Set([
  ACTIVITY_MODE_TYPE.ALCHEMICAL_RALLY,
  ACTIVITY_MODE_TYPE.ACTIVITY_ENTRY_41,
  ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_42,
]);

/** It gathers others, of which none runs. */
export const isEmpty = ({ actId, actType }: Activity): boolean =>
  gathering.has(actType) && runningMembersOf(actId).length === 0;
