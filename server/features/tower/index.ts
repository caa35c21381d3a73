import { contextOf } from '#server/context';
import { clearedOf } from '#server/copies';
import { type Feature, refuse, serve } from '#server/feature';
import { townsfolkOf } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';

const { CopyTypeTower } = CopyType;

/** Floors of which somebody can ask at once. */
const MOST = 3;

/** Climbs the tower; each floor is fought once. */
export default {
  copies: {
    [CopyTypeTower]: {
      enter({ player, level }) {
        if (level <= clearedOf(player, CopyTypeTower)) refuse('the floor has been passed');
        return {};
      },
    },
  },
  needs: Functions.TOWER,
  services: [
    // Who has cleared just so many floors. Townsfolk climb along with everybody.
    serve('area.areaHandler.getTownPlayers', (player, { ids }, context) => {
      const folk = townsfolkOf(context, player);
      const climbers = context.players.ofArea(player.serverId).filter(other => other !== player);
      const standing = (floor: number): Player =>
        climbers.find(other => clearedOf(other, CopyTypeTower) === floor) ?? folk[floor % folk.length]!;
      const shown = ids.slice(0, MOST).map(floor => {
        const other = standing(floor);
        return [floor, { ...showOf(other), fightScore: String(contextOf(other).totals().fightScore) }];
      });
      return { levelToPlayer: Object.fromEntries(shown) };
    }),
  ],
} satisfies Feature;
