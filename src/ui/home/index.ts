/*
 * Registers the home screen's share of the game with `feature`: its player data, the guild's dot,
 * side buttons, and what to do at home, on a push, on a new session and on a restart. Pushes from
 * the server are passed on as events, so the views that listen need not know the connection.
 * `idleReward` and `guildNews` are module objects that outlive a home screen, which is why
 * `restart` resets them.
 */
import { beginServerDay } from '#startup/clock';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { requestAreaInfo } from '../start/area-data';
import type { Notice } from '../views/system-notice-view';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';
import { HomeEnterData } from './entrances/home-enter-data';
import { guildNews } from './info/guild-news';
import { HomeInfo } from './info/home-info';
import { toFunction } from './side/to-function';
import { idleReward } from './time-away';
import { HomeMapView } from './town/home-map-view';

/** In the background: nothing waits for the notices. */
function requestNotice(): void {
  const { role } = playerData;
  if (!role) return;
  cvSdk.getGameNoticeList(role._roleData.serverId ?? 0, ({ data }) => {
    // The list goes to the role that asked, even if another has taken its place since.
    // `toReversed` makes a copy, so the received array keeps its order, and an answer that is no
    // array empties the list.
    role.gameNoticeList = Array.isArray(data) ? (data as Notice[]).toReversed() : [];
    tellRed(RedPointType.gameNotice);
  });
}

/**
 * Button 4 spreads this and replaces `timeLeft`, which calls back into this one except during
 * `isReview`, when it is 0.
 */
const idleRewards = toFunction(Functions.IDLE_REWARDS);

const townOf = (home: ViewObject | null) => home?.node.getComponentInChildren(HomeMapView);

/** What the home screen adds to the player's state and hears from the server. */
export const home = feature({
  player: { homeEnterData: HomeEnterData },
  dots: { [Functions.GUILD]: () => guildNews.isRed },
  sideButtons: {
    1: toFunction(Functions.TASKS),
    2: toFunction(Functions.SUMMON),
    3: toFunction(Functions.SHOP),
    4: { ...idleRewards, timeLeft: () => (playerData.isReview ? 0 : idleRewards.timeLeft()) },
    7: toFunction(Functions.MAIL),
    8: toFunction(Functions.FRIENDS),
  },
  atHome: { notices: requestNotice, [Functions.GUILD]: () => tellRed(RedPointType.guild) },
  pushes: {
    // Features hear of it later than this one.
    onDailyClear() {
      // The day has to begin before the event, so that listeners already reckon with the new one.
      beginServerDay();
      overallEventTarget.emit('DayAlarmClock');
    },
    onWaitRoomEnter: event => overallEventTarget.emit('HomeMapUpdate', event),
    onWaitRoomQuit: event => overallEventTarget.emit('HomeMapLeave', event),
  },
  // A new session: the area and its town have to be entered again.
  returned: () => {
    void requestAreaInfo();
    // Neither step waits for the area's answer. Without a home screen, or a town in it, the rest
    // is skipped.
    const home = viewManage.getViewByName('homeview');
    townOf(home)?.getOnlinePlayer();
    void home?.getComponent(HomeInfo)?.checkGuildBox();
  },
  restart: () => {
    // Left at true, it would keep the next home screen from asking for the reward.
    idleReward.getReward = false;
    Object.assign(guildNews, { isRed: false, asking: 0 });
  },
});
