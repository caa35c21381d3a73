import { list, record, uint32 } from '#messages/fields';
import { RankEntry } from './player-show';

/** What the reply to a question for a ranking holds. */
export const ranking = {
  list: list(1, RankEntry),
  selfInfo: record(2, RankEntry),
  selfRank: uint32(3),
  totalLen: uint32(4),
};
