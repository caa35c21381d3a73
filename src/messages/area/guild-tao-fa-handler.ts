import { integer, list, record, string, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ExpeditionWindow } from '#messages/records/guild-expedition';

/** The guild expedition. */
export const guildTaoFaHandler = handler('area.guildTaoFaHandler', {
  // `count`: how often the player has taken score from others today.
  onTaoFaInfo: route(
    {},
    { list: list(1, ExpeditionWindow), bossID: uint32(2), score: uint32(3), count: uint32(4) },
  ),
  // Each is JSON.
  onTaoFaRecord: route({}, { list: list(1, string) }),
  // `score` is that of today, `addScore` what this fight has added to it.
  onBossFight: route(
    { hurt: uint64(1) },
    { score: uint32(1), maxHurt: integer(2), hurt: integer(3), addScore: uint32(4) },
  ),
  onPlayerFight: route(
    { uid: uint32(1), serverId: uint32(2) },
    { record: record(1, FightRecord), score: uint32(2), count: uint32(3) },
  ),
});
