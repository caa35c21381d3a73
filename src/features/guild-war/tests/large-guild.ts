import { dissolve, type Guild, guildOf, guildsOf, tellAll } from '#server/features/guild/guilds';
import type { Player } from '#server/players';
import type { GameServer } from '#server/server';
import { __GuildPosType } from '#state/public-def/guild';

/** The player's guild takes in all of another one, and is large enough for the war. */
export function enlarge(server: GameServer, player: Player): Guild {
  const guild = guildOf(server, player)!;
  const other = guildsOf(server, player).find(each => each !== guild && each.members.length >= 8)!;
  dissolve(server, other);
  guild.members.push(...other.members.map(member => ({ ...member, pos: __GuildPosType.cy })));
  guild.level = 3;
  tellAll(server, guild);
  return guild;
}
