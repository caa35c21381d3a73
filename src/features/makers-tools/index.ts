// For who makes the game: commands of game masters, scenes to try single things in, and effects from elsewhere.

import { feature } from '#state/feature';

export default feature({});
