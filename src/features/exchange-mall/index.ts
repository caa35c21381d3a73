// A shop of activities, for what they give. On the screen: 兑换商城.

import { feature } from '#state/feature';

export default feature({});
