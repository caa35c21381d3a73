/*
 * Answers what one player sees when he looks at another. The route asks every feature for its
 * `shown` part and merges the parts into one reply; the part given here holds the looks, the worn
 * equipment, the attributes and the fight score. A second route names the areas around the
 * player's own.
 */
import { withFinalValues } from '#features/players/compare/final-values';
import type { ReplyOf } from '#messages/routes';
import { type Feature, refuse, serve } from '#server/feature';
import { fighterOf } from '#server/fight-records';
import { areasAround } from '#server/people/rankings';
import { showOf } from '#server/players';

const WORN = 1;

/** What players see of each other. */
export default {
  shown(player, _viewer, context) {
    // With no fighter for him the reply still goes out, with empty attributes to reckon from and
    // no skills or companions.
    const { skills, companions, attrs = {} } = fighterOf(player.id, context) ?? {};
    const { fightScore } = context.totals(player);
    const serverName = context.areas.find(({ serverId }) => serverId === player.serverId)?.name;
    return {
      showInfo: { ...showOf(player), serverName, fightScore: String(fightScore) },
      equips: player.equips.filter(({ slot }) => slot === WORN),
      attrs: withFinalValues(attrs),
      skills,
      companions,
    };
  },
  services: [
    serve('area.areaHandler.getPlayerDetailShow', (viewer, { targetId }, context) => {
      const player = context.players.find(targetId) ?? refuse('no such player');
      const parts = context.features.map(feature => feature.shown?.(player, viewer, context) ?? {});
      // Parts are merged in the order of the features, so on a shared field name the later one
      // wins.
      return Object.assign({}, ...parts) as ReplyOf<'area.areaHandler.getPlayerDetailShow'>;
    }),
    // The same ones meet in all events.
    serve('cross.crossHandler.getJoinServers', (player, _, context) => {
      const ids = areasAround(context, player);
      return { list: context.areas.filter(({ serverId }) => ids.includes(serverId)).map(({ name }) => name) };
    }),
  ],
} satisfies Feature;
