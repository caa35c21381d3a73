// An activity: a board on which dice move a piece past buildings. On the screen: 天际之城.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { newCity, type SkylineRecord } from './rows';
import { MinigameSkylineData, type Rolled, skylineWaits } from './skyline-data';
import { readSkylineTables } from './skyline-tables';

/**
 * Merged into the shared interface, so that a lookup by this activity type yields a SkylineRecord.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.SKYLINE]: SkylineRecord;
  }
}

/**
 * The popup for a chosen die sends the first event and the board moves its piece on it; the second
 * tells the reward items to read their state again.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    SkyLineSelectPoint: [rolled: Rolled];
    SkylineUpateDot: [];
  }
}

export default feature({
  player: { minigameSkylineData: MinigameSkylineData },
  activities: {
    [ACTIVITY_MODE_TYPE.SKYLINE]: {
      page: 'view/activity/activity_skyline/activity_skyline_view',
      blank: newCity,
      begin: fetchRecord,
      // Judges the record handed in, not the page's state.
      isRed: ({ actId }, record) => skylineWaits(actId, record),
      tables: readSkylineTables,
    },
  },
});
