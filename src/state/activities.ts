import { guarded } from '#engine/errors';
import type { ActivityEntry } from '#messages/records/activity';
import { answerOf } from './dots';
import type { ListedView } from './drd';
import { playerData } from './player-data';
import type { OpenedView, ViewClasses } from './ports';
import type { ACTIVITY_MODE_TYPE } from './public-def/activities';
import { Slot } from './slots/slot';
import { type SysData, sysData } from './sys-data';
import type { Configuration } from './tables/configuration';
import { getSecond } from './utils/server-time';

/** An activity as the server lists it. */
export type Activity = Required<ActivityEntry>;

/**
 * What the server keeps of the player in an activity, by its kind. It is the answer to `onActivityInfo`, and the server
 * has the same type:
 *
 *     declare module '#state/activities' {
 *       interface ActivityRecords { [ACTIVITY_MODE_TYPE.DAILY_SIGNIN]: { days: number; rewards: number[] } }
 *     }
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by features
export interface ActivityRecords {}

export type RecordOf<Kind> = Kind extends keyof ActivityRecords ? ActivityRecords[Kind] : object;

interface ActivityButton {
  /** It needs none of its own: a fixed button of the home screen or an entrance in the tables leads there. */
  isFixed?: boolean;
  /** It stands before all others, and is never folded away. */
  comesFirst?(activity: Activity): boolean;
  /** The time that is left stands below. */
  hasCountdown?: boolean;
  /** Light moves around it. */
  shines?: boolean;
  /** Its view opens by itself, once on each device. */
  opensOnce?: boolean;
  /** It is only there while something waits. */
  needsDot?: boolean;
}

export interface Counted {
  /** Of `ActivityRankRankType`. */
  rank: number;
  /** What raises it, or 0. */
  itemId: number;
}

/** What a feature brings for one kind of activity. Without a view or a page the player never sees the kind. */
export interface ActivityKind<Record = object> {
  /** Opened by a button of its own. Derives from `ActivityViewObject`. */
  view?: ListedView | keyof ViewClasses;
  button?: ActivityButton;
  /** Path of its page, for the views that several activities share. Mostly derives from `AggSubActivityView`. */
  page?: string;
  /** In place of `page.init(parentId, actId)`, once for each page. `parentId` is the activity around it, or 0. */
  fillPage?(page: OpenedView, parentId: number, actId: number): void;
  /** In place of `page.refresh()`, each time the page comes into sight. */
  showPage?(page: OpenedView, parentId: number, actId: number): void;
  /** False while there is nothing to show on it, such as tasks on a day without any. */
  hasPage?(activity: Activity): boolean;
  /** From what is known here. The flag that the server gives the activity counts, too, see `hasActivityDot`. */
  isRed?(activity: Activity, record: Record | undefined): boolean | undefined;
  /** What `isRed` finds counts alone, once it knows enough to answer. */
  ignoresFlag?: boolean;
  /**
   * Asks for what the server keeps of the player; `fetchRecord` will mostly do. It runs when the activity begins or is found
   * at login, and each time that something may have changed unseen, see `renewActivity`.
   */
  begin?(activity: Activity): unknown;
  /** What a record holds where the server leaves something out, as it may do with what is empty or 0. */
  blank?(): Partial<Record>;
  /** There is a new record, from whatever brought it. It is stored already. */
  recordCame?(activity: Activity, record: Record): void;
  /** The server tells of something else, before views hear of it by `PushActivityDetail`. */
  noticeCame?(actId: number, notice: object): void;
  /** What the players are ranked by, for features that remind of it while the activity runs. */
  counts?(group: number): Counted | undefined;
  /** Its part of `sysData.sysActGeneric`. */
  tables?(configuration: Configuration): Partial<NonNullable<GenericTables>>;
}

type GenericTables = SysData extends { sysActGeneric: infer Accessor } ? Accessor : object;

export type ActivityKinds = { [Kind in ACTIVITY_MODE_TYPE]?: ActivityKind<RecordOf<Kind>> };

export const activityKinds = new Slot<ActivityKind, ActivityKinds>((kind, before, model) => {
  if (before) throw new Error(`two features bring activities of the kind ${model}`);
  return kind;
});

/** Nothing as long as the player could not see it. */
export function activityKind(model: number): ActivityKind | undefined {
  const kind = activityKinds.get(model);
  return kind?.view || kind?.page ? kind : undefined;
}

/** What the kinds add to the accessor of their tables. */
export const activityTables = (configuration: Configuration): object =>
  Object.assign({}, ...[...activityKinds.values()].map(kind => kind.tables?.(configuration)));

/** What the server keeps of the player there, as far as it has been asked. */
export function activityRecord<Kind extends keyof ActivityRecords>(
  _kind: Kind,
  actId: number,
): ActivityRecords[Kind] | undefined {
  return playerData.actAlchemyData[actId] as ActivityRecords[Kind] | undefined;
}

/** The server doesn't tell when it changes a record. So it is asked anew when the player opens the page, for instance. */
export function renewActivity(actId: number): void {
  const activity = playerData.activityData?.activityMap.get(actId);
  if (activity) guarded('activity', () => activityKind(activity.actType)?.begin?.(activity));
}

/** What players are ranked by in the activities that run now. */
export const countedNow = (): Counted[] =>
  [...(playerData.activityData?.activityMap.values() ?? [])].flatMap(
    ({ actId, actType }) => activityKinds.get(actType)?.counts?.(groupOf(actId)) ?? [],
  );

/** By which the tables of the activity's kind go: the first value of `clientData`. */
export function groupOf(actId: number): number {
  return sysData.sysActivity.activityConfigs.get(actId)?.clientData?.[0] ?? 0;
}

/** Until the activity ends; below 0 afterwards. */
export function secondsLeftIn(actId: number): number {
  return (playerData.activityData?.activityTimeMap.get(actId) ?? 0) - getSecond();
}

/** Whether the client finds something that waits; nothing while it knows too little. */
function findWaiting(activity: Activity): boolean | undefined {
  const record = playerData.actAlchemyData[activity.actId] as object | undefined;
  const answer = answerOf(() => activityKinds.get(activity.actType)?.isRed?.(activity, record));
  return answer === undefined ? undefined : answer !== false;
}

/** The server's flag counts beside what the client finds, until the player has been there. */
export function hasActivityDot(activity: Activity): boolean {
  const found = findWaiting(activity);
  const isFlagged = activity.redPoint === 1;
  return activityKinds.get(activity.actType)?.ignoresFlag ? (found ?? isFlagged) : found || isFlagged;
}

/** From here on the flag of the activity says what the client finds. */
export function renewFlag(activity: Activity): void {
  const found = findWaiting(activity);
  if (found !== undefined) activity.redPoint = found ? 1 : 0;
}
