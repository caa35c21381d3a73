import type { PushOf } from '#messages/pushes';
import { CCWarn } from '#startup/cc-log';
import { activityKind } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { TOLD_RECORDS } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { parse } from './activity-api';
import { keepRecord } from './records';

/** What the server keeps of the player in an activity has changed. Of most kinds it doesn't tell. */
export function takeActivityState({
  activityId = 0,
  data = '',
  redpoint = 0,
}: PushOf<'pushActivityTaskDetail'>): void {
  const { sysActivity } = sysData;
  if (!sysActivity) {
    CCWarn('sysData.sysActivity为空, 可能是还没初始化就收到了推送');
    return;
  }
  const row = sysActivity.activityConfigs.get(activityId);
  if (!row) {
    CCWarn('活动配置为空, activityId:', activityId);
    return;
  }
  const record = TOLD_RECORDS.has(row.modelId) && parse(data);
  if (!record) return;
  keepRecord(activityId, record, redpoint);
}

/** Something else has happened there. The kind hears of it before all views do. */
export function takeActivityNotice({ activityId = 0, msg = '' }: PushOf<'pushActivityDetail'>): void {
  const row = sysData.sysActivity.activityConfigs.get(activityId);
  const notice = parse(msg);
  if (!notice) return;
  if (row) activityKind(row.modelId)?.noticeCame?.(activityId, notice);
  overallEventTarget.emit('PushActivityDetail', { activityId, msg });
}
