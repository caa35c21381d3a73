// What activities share that draw prizes: boards, choices, milestones and animations.

import { feature } from '#state/feature';

export default feature({});
