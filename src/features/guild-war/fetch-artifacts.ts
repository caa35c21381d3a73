import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Side } from './kinds';

/** What a side has placed on its roads. Without an opponent there is nobody to ask for. */
export async function fetchArtifacts(side: Side): Promise<void> {
  const { guild, guildWar } = playerData;
  const guildId = side === Side.own ? guild.isguild.guildId : await guildWar.findGuild(side);
  if (guildId === 0) return;
  const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGetGodEquip, { guildId });
  if (reply) guildWar.updateWarGodEquipData(side, reply.godList ?? []);
}
