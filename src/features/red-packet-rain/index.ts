// An activity: packets fall, and the player taps them. On the screen: 红包雨.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { announceRounds } from './rain-com';
import { ActivityRedPacketRainData } from './rain-data';
import type { PacketKind, RainNotice, RainRecord, RainReward, RainRound } from './rows';

/**
 * Ties the record's type to the activity's type, so that shared code gets a RainRecord for it.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_40]: RainRecord;
  }
}

/**
 * What the generic activity tables gain here is supplied by `tables` below; the two have to change
 * together.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    /** In their order; their ids count from 1. */
    getRedPacketRainRoundConfig(group: number): RainRound[];
    /** Rewards, the one for the fewest packets first. */
    getRedPacketRainProgressReward(group: number): RainReward[];
    activityGenericRedpackMap: ReadonlyMap<number, PacketKind>;
  }
}

export default feature({
  player: { actRedPacketRainData: ActivityRedPacketRainData },
  returned: () => playerData.actRedPacketRainData.settleRest(),
  activities: {
    [ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_40]: {
      page: 'view/activityRedPacketRainView',
      // A function, so that each activity gets fresh objects and no two share their maps.
      blank: () => ({ timeList: {}, roundNum: {}, total: 0, processReward: {} }),
      begin(activity) {
        announceRounds();
        return fetchRecord(activity);
      },
      // Without a record the result is falsy, and the rain data isn't asked.
      isRed: ({ actId }, record) => record && playerData.actRedPacketRainData.checkRedPacketRainRed(actId),
      // Option 1 passes the whole notice on as JSON text, option 2 only the lucky players; other
      // options are ignored.
      noticeCame(activityId, given) {
        const notice = given as RainNotice;
        const data = playerData.actRedPacketRainData;
        if (notice.opt === 1) data.updateRedPacketRainReadyData({ activityId, msg: JSON.stringify(notice) });
        if (notice.opt === 2) data.updateLuckyPlayers(activityId, notice.luckyPlayers);
      },
      // A table that is absent counts as empty, so the getters return empty lists and the map has
      // no entries.
      tables: ({
        activityGenericRedpackRoundRef: rounds = [],
        activityGenericRedpackRewardRef: rewards = [],
        activityGenericRedpackRef: kinds = [],
      }) => ({
        // A row may leave out that no packets fall.
        getRedPacketRainRoundConfig: group =>
          rounds.filter(row => row.group === group).map(row => ({ ...row, max: row.max ?? 0 })),
        // Filtering keeps the order of the table, so the promise of the fewest packets first rests
        // on the rows themselves.
        getRedPacketRainProgressReward: group => rewards.filter(row => row.group === group),
        activityGenericRedpackMap: new Map(kinds.map(kind => [kind.id, kind])),
      }),
    },
  },
});
