import { uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** The guild expedition. */
export const guildTaoFaHandler = handler('area.guildTaoFaHandler', {
  onTaoFaInfo: route(),
  onTaoFaRecord: route(),
  onBossFight: route({ hurt: uint64(1) }),
  onPlayerFight: route({ uid: uint32(1), serverId: uint32(2) }),
});
