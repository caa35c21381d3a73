import { sysData } from '#state/sys-data';
import type { HomeEnterLevel2View } from '#ui/home/entrances/home-enter-level2-view';
import type { HomeEnterLevel3View } from '#ui/home/entrances/home-enter-level3-view';
import { afterMainLine, runActivity } from '../sample-data';
import type { Samples } from '../samples';

/** Groups of entrances: to events of some days, and to what each day brings. */
const [EVENTS, DAILY] = [41, 21];

export default {
  'view/home/entrances/home_enter_level2': (view: HomeEnterLevel2View) => {
    const rows = sysData.sysFuncOpen.getHomeEnterLevel3ByType(EVENTS);
    for (const { activity = [] } of rows) activity.forEach(runActivity);
    view.show();
    return view.init(rows);
  },
  'view/homeEnterLevel3View': (view: HomeEnterLevel3View) => {
    const rows = sysData.sysFuncOpen.getHomeEnterLevel3ByType(DAILY);
    afterMainLine(() => view.init(rows, rows[0]!));
  },
} satisfies Samples;
