// What small games have in common: the card at the end of a round, pauses, tasks and rankings. On the screen: 小游戏.

import { feature } from '#state/feature';

export default feature({});
