import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { HomeEnterData } from './entrances/home-enter-data';
import { idleReward } from './time-away';

/** What the home screen adds to the player's state and hears from the server. */
export const home = feature({
  player: { homeEnterData: HomeEnterData },
  pushes: {
    onDailyClear: () => overallEventTarget.emit('DayAlarmClock'),
    onWaitRoomEnter: event => overallEventTarget.emit('HomeMapUpdate', event),
    onWaitRoomQuit: event => overallEventTarget.emit('HomeMapLeave', event),
    onSystemActiveEvent: notice => overallEventTarget.emit('onSystemActiveEvent', notice),
  },
  restart: () => {
    idleReward.getReward = false;
  },
});
