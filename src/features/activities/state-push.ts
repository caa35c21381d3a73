import type { PushOf } from '#messages/pushes';
import { CCWarn } from '#startup/cc-log';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RedPointType } from '#state/public-def/red-points';
import { holders, tables } from './neighbours';

type Tell = (activityId: number, redPoint: number) => void;

const { DAILY_ACCUMULATION, ACCUMULATION_RECHARGE, EXQUISITE_TREASURE, BOBO_ADVENTURE, ALCHEMICAL_RALLY } =
  ACTIVITY_MODE_TYPE;

/** Who is to hear of a new state, by the activity's model. Other models fetch their state themselves. */
const listeners: Partial<Record<ACTIVITY_MODE_TYPE, Tell>> = {
  [DAILY_ACCUMULATION]: tellOfRecharge,
  [ACCUMULATION_RECHARGE]: tellOfRecharge,
  [EXQUISITE_TREASURE](activityId) {
    showDot(activityId);
    overallEventTarget.emit('ActivityExquisiteLuckyBagRefresh');
    overallEventTarget.emit('ActivityExquisiteLuckyBagItemRefresh');
  },
  [BOBO_ADVENTURE]: () => overallEventTarget.emit('MinigameDataUpdate'),
};

/** What the server keeps of the player in an activity has changed. */
export function takeActivityState({
  activityId = 0,
  data = '',
  redpoint = 0,
}: PushOf<'pushActivityTaskDetail'>): void {
  const { sysActivity } = tables();
  if (!sysActivity) {
    CCWarn('sysData.sysActivity为空, 可能是还没初始化就收到了推送');
    return;
  }
  const row = sysActivity.activityConfigs.get(activityId);
  if (!row) {
    CCWarn('活动配置为空, activityId:', activityId);
    return;
  }
  const tell = listeners[row.modelId];
  if (!tell) return;
  playerData.actAlchemyData[activityId] = JSON.parse(data);
  tell(activityId, redpoint);
}

/** These activities have no entrance of their own: their dot shows on that of the rally. */
function tellOfRecharge(activityId: number, redPoint: number): void {
  const running = holders().activityData?.activityMap ?? new Map();
  const activity = running.get(activityId);
  if (activity) activity.redPoint = redPoint;
  const rally = redPoint ? [...running].find(([, { actType }]) => actType === ALCHEMICAL_RALLY) : undefined;
  if (rally) showDot(rally[0]);
  overallEventTarget.emit('ActivityDailyAccmulationRefresh');
}

function showDot(actId: number): void {
  overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.activity, red: true, actId });
}
