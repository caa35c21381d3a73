import { list, record, uint32 } from '#messages/fields';
import { RankEntry } from './player-show';

/** What the reply to a question for the ranking of an activity holds. */
export const activityRanking = {
  list: list(1, RankEntry),
  selfInfo: record(2, RankEntry),
  selfRank: uint32(3),
};

/** The same of other rankings, which also tell how many are on them. */
export const ranking = { ...activityRanking, totalLen: uint32(4) };
