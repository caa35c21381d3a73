import { type Context, type Feature, serve } from '#server/feature';
import { peopleAbout } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';

/** Who stands in the town of his area, which is on the home screen: nobody after a start of the server. */
export const inTown = new WeakSet<Player>();

const neighboursOf = (player: Player, { players }: Context) =>
  players.ofArea(player.serverId).filter(other => other !== player && inTown.has(other));

function goAway(player: Player, context: Context): void {
  if (!inTown.delete(player)) return;
  for (const other of neighboursOf(player, context)) context.push('onWaitRoomQuit', { id: player.id }, other);
}

/** Who is on the home screen at the same time. */
export default {
  begin(player) {
    inTown.delete(player);
  },
  leave: goAway,
  services: [
    serve('area.areaHandler.waitRoomEnter', (player, _, context) => {
      const others = neighboursOf(player, context);
      if (!inTown.has(player)) {
        for (const other of others) context.push('onWaitRoomEnter', { info: showOf(player) }, other);
      }
      inTown.add(player);
      return { list: [...peopleAbout(context, player), ...others].map(showOf) };
    }),
    serve('area.areaHandler.waitRoomQuit', (player, _, context) => {
      goAway(player, context);
      return {};
    }),
  ],
} satisfies Feature;
