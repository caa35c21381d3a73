import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getServerOpenDay } from '#state/utils';

const WEEK = 7;

/** The peak gifts are sold until the daily reset that ends the server's first week. */
export const endOfPeakGifts = (): number =>
  DAY * (WEEK - getServerOpenDay()) + playerData.cycle.getCysNum(CycleOperType.Reset_time_Day0);
