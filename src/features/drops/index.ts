// What falls from enemies and flies to its counters.

import { feature } from '#state/feature';

export default feature({});
