import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ClashFighter, ClashHurt, ClashInfo } from '#messages/records/guild-boss';

/** The evening on which a guild fights its boss. */
export const guildChallengeHandler = handler('area.guildChallengeHandler', {
  onChallengeInfo: route({}, { Info: record(1, ClashInfo) }),
  onApply: route({}, { Info: record(1, ClashInfo) }),
  // How it began; all else follows from that.
  onEnter: route({}, { fightStart: uint32(1), fightEnd: uint32(2), list: list(3, ClashFighter) }),
  onEnd: route(),
  onReport: route(),
  // The most damage first. `bossLv` counts from 1.
  onHurtRank: route({}, { list: list(1, ClashHurt), bossLv: uint32(2) }),
});
