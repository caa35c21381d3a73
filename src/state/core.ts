/*
 * Declares the base that the game state stands on: shared components, player holders, table
 * accessors, a request wrapper and the receivers of server pushes. Pushes are stored in
 * `playerData`, passed on through `overallEventTarget`, or both; then the value is stored first,
 * so that listeners already read the new one. The callbacks look up `playerData` holders when they
 * run, because these are built at each login. After a broken connection, the login reply refreshes
 * that state and a missed change of day is announced.
 */
import { feature } from './feature';
import { GlobalTimerManage } from './global-timer-manage';
import { ModelObject } from './model-object';
import { overallEventTarget } from './overall-event-target';
import { AllAttrData } from './player/attr-data';
import { OnlineTimer } from './player/online-timer';
import { RedPointData } from './player/red-point-data';
import { SetApi } from './player/set-api';
import { TimeData } from './player/time-data';
import { playerData } from './player-data';
import { PrefabManage } from './prefab-manage';
import { CycleOperType } from './public-def/counters';
import type { SkinType } from './public-def/looks';
import { SysFuncOpen } from './tables/sys-func-open';
import { SysHelpTips } from './tables/sys-help-tips';
import { SysItemCfg } from './tables/sys-item';
import { SysSet } from './tables/sys-set';
import { SysSubscribe } from './tables/sys-subscribe';
import { SysWindowTips } from './tables/sys-window-tips';
import { SysWorldLevel } from './tables/sys-world-level';
import { decoded } from './utils/json-texts';
import { setServerOpenTime } from './utils/server-time';

/** What every feature finds: plugged in before all others. */
export const core = feature({
  components: {
    core: { GlobalTimerManage, ModelObject, OnlineTimer, PrefabManage },
  },
  player: { cycle: TimeData, redData: RedPointData, attr: AllAttrData },
  tables: {
    sysHelpTips: SysHelpTips,
    sysItem: SysItemCfg,
    sysFuncOpen: SysFuncOpen,
    sysWindowTips: SysWindowTips,
    sysSet: SysSet,
    sysWorldLevel: SysWorldLevel,
    sysSubscribe: SysSubscribe,
  },
  requests: { setApi: SetApi },
  pushes: {
    onRechargeUnGet: ({ ids }) => {
      // Ids given as text become numbers: `['5', '1204']` is kept as `[5, 1204]`. Without a list
      // the result is null, while an empty list stays an empty list.
      playerData.payIds = ids?.map(Number) ?? null;
      overallEventTarget.emit('ShopIdsUpdate');
    },
    onStageOfflinePass: pass => {
      playerData.ionStageOfflinePass = pass;
      overallEventTarget.emit('onStageOfflinePass');
    },
    onRedPoint: notice => playerData.redData.updateRedData(notice),
    onTaskUpdate: update => overallEventTarget.emit('TaskUpdate', update),
    onSkinActive: ({ type = 0, id = 0, endDtSec = 0 }) =>
      overallEventTarget.emit('onSkinActive', { type: type as SkinType, id, endDtSec }),
  },
  returned: login => {
    const { cycle, attr } = playerData;
    playerData.takeValues(login);
    playerData.repeatGuideData(login.guideData);
    // A reply without `playerInfo` still works: the score falls back to 0 and `foreverAttr` to an
    // empty text.
    const { playerInfo = {} } = login;
    const { fightScore = 0, foreverAttr = '' } = playerInfo;
    attr.takeTotals({ attr: decoded(playerInfo.attr, {}), fightScore, foreverAttr });
    // Has to be read before `cycledata` is replaced, since the comparison below needs the old
    // value; read afterwards, both would be equal and the event would never go out.
    const end = cycle.getCysNum(CycleOperType.Reset_time_Day0);
    cycle.cycledata = login.cycleRefresh ?? {};
    // A day has begun while the player was away, so that the event is still due.
    if (cycle.getCysNum(CycleOperType.Reset_time_Day0) !== end) overallEventTarget.emit('DayAlarmClock');
  },
  restart: () => setServerOpenTime(0),
});
