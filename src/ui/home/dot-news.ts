import type { Component } from '#engine/component';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { RedPointType } from '#state/public-def/red-points';

/** Seconds after which all red points are asked again though nothing has told of a change. */
const PATIENCE = 3;

/** After these the player should see at once what waits for him. */
const news = [
  'BagItemChangeUpdateRed',
  'CareerChangeSuccessCallBack',
  'DungeonAttrRedChange',
  'GetNewSkill',
  'MainTaskFinish',
  'ManorReapNotify',
  'MinigameRedUpate',
  'PushActivityDetail',
  'TFUpdateRed',
  'TaskUpdate',
  'UdateOnLineRewardRed',
  'UpdateActivityRecharge',
  'UpdateFuncEntranceRed',
  'WingLevelRedChange',
  'updateDayAlarmClock',
] as const;

/** Features need not say when a red point of theirs may have changed. */
export function keepDotsRight(home: Component): void {
  const tell = () => {
    if (home.node.activeInScene) tellRed(RedPointType.homeEnter);
  };
  // Not at once: what red points lead to may be among the news.
  const tellSoon = () => home.scheduleOnce(tell);
  for (const event of news) overallEventTarget.on(event, tellSoon, home);
  home.schedule(() => tell(), PATIENCE);
}
