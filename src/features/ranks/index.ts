// Lists of the best. On the screen: 排行榜.

import { feature } from '#state/feature';

export default feature({});
