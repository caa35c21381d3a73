import { integer, list, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { GuildWarDetail } from '#messages/records/guild-war';
import { ItemChange } from '#messages/records/item-change';
import { RankEntry } from '#messages/records/player-show';

/** Fights of today, and the most damage that the player has dealt in one. */
const boss = { count: uint32(1), maxHurt: integer(2) };

export const guildWarHandler = handler('area.guildWarHandler', {
  onGuildWarDetail: route({}, GuildWarDetail.fields),
  onBossInfo: route({}, boss),
  onBossFight: route({}, boss),
  onWarBossFight: route({ hurt: uint64(1) }, { ...boss, rewards: list(3, ItemChange) }),
  // Members of the guild.
  onHurtRank: route({}, { list: list(1, RankEntry) }),
  onScoreRank: route({}, { list: list(1, RankEntry), score: uint32(2) }),
});
