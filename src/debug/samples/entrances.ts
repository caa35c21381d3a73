/*
 * Fills the entrance lists of the second and third level from the activities in the player's data
 * and from the game's tables.
 */
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { HomeEnterLevel2View } from '#ui/home/entrances/home-enter-level2-view';
import type { HomeEnterLevel3View } from '#ui/home/entrances/home-enter-level3-view';
import { afterMainLine } from '../sample-data';
import type { Samples } from '../samples';

/** The group of entrances to what each day brings. */
const DAILY = 21;

export default {
  'view/home/entrances/home_enter_level2': (view: HomeEnterLevel2View) => {
    const running = [...playerData.activityData.activityMap.keys()];
    view.show();
    // Returned so that openSample waits for whatever init gives back.
    return view.init(
      running.map(id => {
        // Each running id needs a row in activityConfigs, or taking it apart throws.
        const { name, icon } = sysData.sysActivity.activityConfigs.get(id)!;
        return { id, name, icon, activity: [id], weight: [] };
      }),
    );
  },
  'view/homeEnterLevel3View': (view: HomeEnterLevel3View) => {
    const rows = sysData.sysFuncOpen.getHomeEnterLevel3ByType(DAILY);
    // The task states are put back as soon as this callback returns, so later reads see the
    // player's own.
    afterMainLine(() => view.init(rows, rows[0]!));
  },
} satisfies Samples;
