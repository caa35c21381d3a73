/*
 * Puts a running activity into the client's state, then opens its view on it.
 */
import type { Samples } from '#debug/samples';
import type { ActivityDreamsView } from '#features/target-gifts/activity-dreams-view';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

const ACTIVITY = 600_001;

function open(view: ActivityDreamsView): void {
  // Target 1 is already claimed, and two of the five gifts have been bought once.
  playerData.actAlchemyData[ACTIVITY] = {
    dayreward: 0,
    taskList: [1],
    giftList: [6001, 6002, 6003, 6004, 6005],
    buyGifts: { 6002: 1, 6003: 1 },
  };
  playerData.activityData.activityTimeMap.set(ACTIVITY, getSecond() + 300_000);
  // Set directly, as setCurActId would also request the record.
  playerData.actDressData.curActId = ACTIVITY;
  view.init(ACTIVITY);
  void view.show();
}

export default {
  'view/activityDreamsView': open,
} satisfies Samples;
