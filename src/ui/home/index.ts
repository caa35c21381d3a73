import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { requestAreaInfo } from '../start/area-data';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';
import { activities, dots } from './awaited-dots';
import { HomeEnterData } from './entrances/home-enter-data';
import { guildNews } from './info/guild-news';
import { idleReward } from './time-away';
import { HomeMapView } from './town/home-map-view';

const townOf = (home: ViewObject | null) => home?.node.getComponentInChildren(HomeMapView);

/** What the home screen adds to the player's state and hears from the server. */
export const home = feature({
  player: { homeEnterData: HomeEnterData },
  dots: { ...dots, [Functions.GUILD]: () => guildNews.isRed },
  activities,
  pushes: {
    onDailyClear: () => overallEventTarget.emit('DayAlarmClock'),
    onWaitRoomEnter: event => overallEventTarget.emit('HomeMapUpdate', event),
    onWaitRoomQuit: event => overallEventTarget.emit('HomeMapLeave', event),
    onSystemActiveEvent: notice => overallEventTarget.emit('onSystemActiveEvent', notice),
  },
  // A new session: the area and its town have to be entered again.
  returned: () => {
    void requestAreaInfo();
    townOf(viewManage.getViewByName('homeview'))?.getOnlinePlayer();
  },
  restart: () => {
    idleReward.getReward = false;
    Object.assign(guildNews, { isRed: false, asking: 0 });
  },
});
