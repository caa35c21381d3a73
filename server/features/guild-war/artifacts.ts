import type { ArtifactPlacement } from '#messages/records/guild-war';
import type { World } from '#server/feature';
import type { Guild } from '#server/features/guild/guilds';
import { isOpenTo } from '#server/open-functions';
import { livesThere } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { luckOf } from '#server/random';
import { Functions } from '#state/public-def/functions';
import { type Camp, campOf, roadOf, roundNow } from './camp';

/** Thousandths of a percent for each level of the own artifact, and for each star of one that was won. */
const A_LEVEL = 20;
const A_STAR = 300;

/** Share of the townsfolk who think of it. */
const THOUGHTFUL = 0.6;

export function placementOf(player: Player, road: number, time: number): ArtifactPlacement {
  const { n_lv: level, g_list } = player.artifacts;
  const gList = g_list.map(({ id = 0, lv = 0 }) => ({ id, lv, add: lv * A_STAR }));
  const own = level * A_LEVEL;
  return {
    uid: player.id,
    road,
    time,
    total_add: gList.reduce((sum, { add }) => sum + add, own),
    showInfo: showOf(player),
    normal: { [level]: own },
    gList,
  };
}

/** What a guild has placed on this war day. */
export function placementsOf(world: World, guild: Guild): ArtifactPlacement[] {
  const today = roundNow(world);
  if (!today) return [];
  const camp = campOf(world, guild);
  const find = (id: number) => world.players.find(id);
  const ofPlayers = camp.placed
    .filter(({ uid, time }) => time >= today.match && guild.members.some(({ id }) => id === uid))
    .map(({ uid, road, time }) => placementOf(find(uid)!, road, time));
  const ofFolk = folkPlaces(world, guild, camp)
    .filter(({ at }) => at <= world.now)
    .flatMap(({ id, road, at }) => {
      const player = find(id)!;
      return isOpenTo(player, Functions.ARTIFACTS_IN_WAR) ? placementOf(player, road, at) : [];
    });
  return [...ofPlayers, ...ofFolk];
}

function folkPlaces(world: World, { members }: Guild, camp: Camp) {
  const { match, wait } = roundNow(world)!;
  return members
    .filter(({ id }) => livesThere(id) && roadOf(camp, id) > 0)
    .flatMap(({ id }) => {
      const luck = luckOf('war artifact', id, match);
      if (luck.next() > THOUGHTFUL) return [];
      return { id, road: roadOf(camp, id), at: Math.floor(match + luck.next() * (wait - match)) };
    });
}

/** What the artifacts of a road give all who stand there, in thousandths of a percent. */
export const bonusesOf = (world: World, guild: Guild): number[] => {
  const placements = placementsOf(world, guild);
  return [1, 2, 3].map(road =>
    placements.filter(each => each.road === road).reduce((sum, { total_add = 0 }) => sum + total_add, 0),
  );
};
