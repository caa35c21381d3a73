// Raises the level of the box, and with it what drops. On the screen: 宝箱等级.

import { feature } from '#state/feature';

export default feature({});
