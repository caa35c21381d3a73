/*
 * Keeps a flag on each player for standing in the town, and tells the others of his area there
 * when it changes. Entering returns the people about plus those neighbours; the quit request and
 * the `leave` hook both end in `goAway`.
 */
import type { PlayerShow } from '#messages/records/player-show';
import { type Context, type Feature, serve } from '../feature';
import type { Player } from '../players';
import { peopleAbout } from '../townsfolk';

declare module '#server/players' {
  interface Player {
    /** He stands in the town of his area, which is on the home screen. */
    isInTown: boolean;
  }
}

export const showOf = ({ id, info }: Player): PlayerShow => ({
  id,
  name: info.name,
  level: info.level,
  role_type: info.roleType,
  skins: info.equipSkinSet,
  head: info.head,
  sex: info.sex,
  serverId: info.serverId,
});

const neighboursOf = (player: Player, { players }: Context) =>
  players.list.filter(other => other !== player && other.serverId === player.serverId && other.isInTown);

function goAway(player: Player, context: Context): void {
  // Quit and leave may both come for one stay; the second finds the flag down and tells nobody
  // again.
  if (!player.isInTown) return;
  player.isInTown = false;
  for (const other of neighboursOf(player, context)) context.push('onWaitRoomQuit', { id: player.id }, other);
}

/** Who is on the home screen at the same time. */
export default {
  begin(player) {
    // `neighboursOf` skips a player until he enters.
    player.isInTown = false;
  },
  leave: goAway,
  services: [
    serve('area.areaHandler.waitRoomEnter', (player, _, context) => {
      const others = neighboursOf(player, context);
      // A repeated request gets the list again but is not announced again, so the flag has to be
      // read before it is set.
      if (!player.isInTown) {
        for (const other of others) context.push('onWaitRoomEnter', { info: showOf(player) }, other);
      }
      player.isInTown = true;
      return { list: [...peopleAbout(context.now), ...others.map(showOf)] };
    }),
    serve('area.areaHandler.waitRoomQuit', (player, _, context) => {
      goAway(player, context);
      return {};
    }),
  ],
} satisfies Feature;
