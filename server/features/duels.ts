/*
 * Lets a player fight a target on request and stores the record with the player who began it,
 * where anyone can read it back by that player's id and the record's dtMill.
 */
import type { FightRecord } from '#messages/records/fight-record';
import { type Feature, refuse, serve } from '../feature';
import { fight, fighterOf } from '../fight-records';

declare module '#server/players' {
  interface Player {
    /** The last ones that he began, which can be shown to others. */
    duels: FightRecord[];
  }
}

const KEPT = 5;

/** Fights between two players for nothing but honour. */
export default {
  begin(player) {
    player.duels ??= [];
  },
  services: [
    serve('area.arenaHandler.detailFight', (player, { targetId }, context) => {
      const sides = [player.id, targetId].map(id => fighterOf(id, context) ?? refuse('nobody to fight'));
      const record = fight([sides[0]!], [sides[1]!], context.random);
      // The newest record goes to the front, so the cut after five entries drops the oldest.
      player.duels = [record, ...player.duels].slice(0, KEPT);
      return { record };
    }),
    serve('area.arenaHandler.detailFightRead', (_player, { targetId, dtMill }, { players }) => {
      const duels = players.find(targetId)?.duels ?? [];
      return { record: duels.find(each => each.dtMill === dtMill) ?? refuse('nobody remembers that fight') };
    }),
  ],
} satisfies Feature;
