// A bird that flies between pipes. On the screen: 飞鸟历险; in messages: bobo.

import { Component } from '#engine/component';
import { fetchRecord } from '#features/activities/records';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { birdWaits, MinigameBirdData, runningOf } from './bird-data';
import type { BirdGameScene } from './bird-game-scene';
import { type BirdRecord, noFlights } from './rows';
import { SysBird } from './sys-bird';

const { BOBO_ADVENTURE, BOBO_ADVENTURE_2 } = ACTIVITY_MODE_TYPE;

/**
 * Merges into the shared interface, so that records of both modes are typed as `BirdRecord`.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.BOBO_ADVENTURE]: BirdRecord;
    [ACTIVITY_MODE_TYPE.BOBO_ADVENTURE_2]: BirdRecord;
  }
}

/** What is counted by days begins anew. */
export class BirdDay extends Component {
  override onLoad(): void {
    // Looks up the player's data when the event comes, not when the listener is added.
    const begin = () => playerData.minigameBirdData.initDailyGameRed();
    overallEventTarget.on('updateDayAlarmClock', begin, this);
  }
}

/**
 * Registers the bird game: its player data, tables, two activity modes, home component, red dots
 * and park entry. Both modes share page, blank record and dot rule; the second has a fixed button
 * and is the one that `opens` looks up as running.
 */
export default feature({
  player: { minigameBirdData: MinigameBirdData },
  tables: { sysBird: SysBird },
  activities: {
    [BOBO_ADVENTURE]: {
      page: 'view/minigameBirdSelect',
      blank: noFlights,
      begin: fetchRecord,
      // Judges the record it is handed, so each activity gets a dot of its own.
      isRed: ({ actId }, record) => birdWaits(actId, record),
    },
    [BOBO_ADVENTURE_2]: {
      page: 'view/minigameBirdSelect',
      button: { isFixed: true },
      blank: noFlights,
      begin: fetchRecord,
      isRed: ({ actId }, record) => birdWaits(actId, record),
    },
  },
  // Lets go of the hold named 'connection' if a flight is on the screen; without an open scene
  // nothing happens.
  returned: () => viewManage.getViewByName<BirdGameScene>('BirdGameScene')?.holds.release('connection'),
  opens: { [Functions.BIRD_GAME]: () => openAlone(runningOf(BOBO_ADVENTURE_2)) },
  onHome: [BirdDay],
  dots: {
    [Functions.BIRD_GAME]: () => playerData.minigameBirdData.redAlways(),
  },
  inPark: { [Functions.BIRD_GAME]: { prefab: 'view/bird/park_entry', at: [-40, -490] } },
});
