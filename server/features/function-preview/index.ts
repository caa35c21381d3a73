/*
 * Pays the rewards of requested table rows, each row once per player. The claimed ids are kept on
 * the player, sent as comma-joined text at login and looked up again on each claim.
 */
import '#features/function-preview/rows';
import { type Feature, numbersIn, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';

declare module '#server/players' {
  interface Player {
    /** Ids of the rewards that he has for functions that have opened. */
    previews: number[];
  }
}

/** A reward for each function that opens. */
export default {
  begin(player) {
    player.previews ??= [];
  },
  login: ({ previews }) => ({ systemForecast: previews.join(',') }),
  services: [
    serve('connector.playerHandler.systemForecastGet', (player, { id }) => {
      // The ids come as bare text, so '1018,1019' becomes '[1018,1019]', and an empty text an
      // empty list.
      const ids = numbersIn(`[${id}]`);
      const holds = (condition: readonly number[]) => meets(player, condition);
      const rows = ids.map(
        each => tables.systemForecastRef?.find(({ Id }) => Id === each) ?? refuse('no such'),
      );
      // A doubled id shrinks the set: '1018,1018' gives 1 < 2.
      if (new Set(ids).size < ids.length || ids.some(each => player.previews.includes(each)))
        refuse('claimed before');
      for (const { eventConfig = [], otherEventConfig = [] } of rows) {
        if (!eventConfig.every(holds)) refuse('not open yet');
        // One of these conditions is enough, while those of `eventConfig` must all hold. An empty
        // list asks for nothing.
        if (otherEventConfig.length > 0 && !otherEventConfig.some(holds)) refuse('not open yet');
      }
      // Comes after the checks of all rows, so one refused id leaves the whole request unclaimed.
      player.previews.push(...ids);
      return {
        rewards: giveAll(
          player,
          rows.map(({ rewards }) => rewards),
        ),
      };
    }),
  ],
} satisfies Feature;
