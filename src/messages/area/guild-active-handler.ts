import { list, map, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { BargainHelp } from '#messages/records/guild-assist';
import { RankEntry } from '#messages/records/player-show';

/** The guild's bargain. `select` are goods by their ids, 0 for an empty place. */
export const guildActiveHandler = handler('area.guildActiveHandler', {
  // `list`: how many members chose each of the goods yesterday.
  onSelectDetail: route({}, { select: list(1, uint32), list: map(2) }),
  // `totalScore` is the guild's activity of yesterday.
  onActiveHelpInfo: route(
    {},
    {
      helpMax: uint32(1),
      helpNum: uint32(2),
      totalScore: uint32(3),
      select: list(4, uint32),
      totalPrice: uint32(5),
      curPrice: uint32(6),
      buy: uint32(7),
      help: uint32(8),
      helpRecord: list(9, BargainHelp),
    },
  ),
  // `valueStr` is the JSON text of `help` and `buy`.
  onActiveHelpList: route({}, { list: list(1, RankEntry) }),
  onActiveLastList: route({}, { list: list(1, RankEntry) }),
});
