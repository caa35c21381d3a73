/*
 * Tracks who stands on which guild's grounds and tells the others there of comings and goings.
 * `places` is the only record, one guild for each player; entering, quitting and the `leave` hook
 * all go through `leaveGrounds`, while a list for the newcomer joins townsfolk and players.
 */
import { type Context, type Feature, serve } from '#server/feature';
import { isAbout } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { Functions } from '#state/public-def/functions';
import { asMember, type Guild } from './guilds';

/** Who walks on the grounds of which guild; nobody after a start of the server. */
const places = new WeakMap<Player, number>();

const playersOn = ({ players }: Context, gid: number, besides: Player): Player[] =>
  players.list.filter(player => player !== besides && places.get(player) === gid);

export const isOnGrounds = (player: Player, { gid }: Guild): boolean => places.get(player) === gid;

/** Members of the town who are about. */
const folkOn = (context: Context, { members }: Guild): Player[] =>
  members.filter(({ id }) => isAbout(id, context.now)).map(({ id }) => context.players.find(id)!);

export function leaveGrounds(player: Player, context: Context): void {
  const gid = places.get(player);
  // Makes a second call harmless: who is nowhere is not announced again.
  if (gid === undefined) return;
  places.delete(player);
  for (const other of playersOn(context, gid, player))
    context.push('onGuildSpaceOut', { id: player.id }, other);
}

/** The place that members come home to. */
export default {
  begin(player) {
    // Forgets the old place without telling anybody, unlike `leaveGrounds`.
    places.delete(player);
  },
  leave: leaveGrounds,
  needs: Functions.GUILD,
  services: [
    serve('area.guildBaseHandler.enterSpace', (player, _, context) => {
      const { guild } = asMember(context, player);
      const others = playersOn(context, guild.gid, player);
      // Who enters again where he already stands gets a fresh list, but the others hear nothing.
      // Who comes from another guild's grounds is first taken off those, so that its players see
      // him go.
      if (places.get(player) !== guild.gid) {
        leaveGrounds(player, context);
        for (const other of others) context.push('onGuildSpaceEnter', { info: showOf(player) }, other);
      }
      places.set(player, guild.gid);
      return { list: [...folkOn(context, guild), ...others].map(showOf) };
    }),
    serve('area.guildBaseHandler.quitSpace', (player, _, context) => {
      leaveGrounds(player, context);
      return {};
    }),
  ],
} satisfies Feature;
