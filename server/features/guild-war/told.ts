/*
 * Turns the state of the war into the answers that clients get, as seen from the asking player's
 * guild. A battle keeps its two guilds as side 0 and side 1; the functions about the fight first
 * find the side of the player's guild and use it to pick lines, victories and fighters. Before the
 * fight the roads come from the camp, afterwards from the battle. The helpers for rankings put
 * names to bare guild and player numbers.
 */
import { ROUND_SECONDS } from '#features/guild-war/timetable';
import type { GuildWarAllocation, RoadFight, WarGuild } from '#messages/records/guild-war';
import type { PlayerShow, RankEntry } from '#messages/records/player-show';
import { contextOf } from '#server/context';
import { type Context, refuse, type World } from '#server/feature';
import { areaOfGuild, findGuild, type Guild, guildOf } from '#server/features/guild/guilds';
import { decided, fighterOf } from '#server/fight-records';
import { areasAround } from '#server/people/rankings';
import { type Player, showOf } from '#server/players';
import { luckOf } from '#server/random';
import { weekDay } from '#startup/game-calendar';
import { campOf, roadOf, thisWeek } from './camp';
import { enter, indexOf } from './entry';
import type { Road } from './fights';
import { battleOf, opponentOf, resultOf, takesPart, warOf } from './war';
import { gradeOf, ranking, seasonNow } from './weeks';

/** The server shows nobody who they are. */
export const HIDDEN = 3;
/** Guilds of a group in a season. */
const GROUP = 4;

export function detail(player: Player, context: Context) {
  const guild = guildOf(context, player);
  const war = guild && warOf(context, player);
  const times = thisWeek(context);
  // `war` is missing just when `guild` is, and then the first test already decides, so the `!`
  // holds. A guild that is too small and has no battle gets the times and group -1.
  if (!guild || !takesPart(war!, guild)) return { ...times, crossGroup: -1 };
  const camp = campOf(context, guild);
  return {
    ...times,
    crossGroup: Math.ceil(Math.min(...areasAround(context, player)) / 8),
    canPlayer: 1,
    inRoad: Number(roadOf(camp, player.id) > 0),
  };
}

export const areaName = ({ areas }: World, serverId: number): string | undefined =>
  areas.find(area => area.serverId === serverId)?.name;

const shownWith = (id: number, { players }: World): PlayerShow => {
  const player = players.find(id)!;
  // The spread must come first, so that the score from the player's present totals replaces
  // whatever `showOf` gives.
  return { ...showOf(player), fightScore: String(contextOf(player).totals().fightScore) };
};

/** Who stands on the roads, as the fight has found them until the next morning. */
export function linesOf(context: Context, guild: Guild): readonly (readonly number[])[] {
  const battle = battleOf(warOf(context, guild), guild);
  // The 0 is a mere filler: without a battle there are no `roads` to index, and the camp's present
  // roads are returned. The same happens before the fight and on a bye.
  const side = battle?.guilds.indexOf(guild.gid) ?? 0;
  return battle?.roads?.map(({ lines }) => lines[side]!) ?? campOf(context, guild).roads;
}

export function allocation(player: Player, context: Context): GuildWarAllocation {
  const { guild, war } = enter(player, context);
  const other = opponentOf(context, war, guild);
  // Without an opponent three empty roads stand in, so the right-hand counts become 0. The
  // destructuring below relies on exactly three roads for each guild, in the order up, mid, down.
  const [own, theirs] = [guild, other].map(each => (each ? linesOf(context, each) : [[], [], []]));
  // Full counts, including those whom the list of a foreign road leaves out.
  const [l_up, l_mid, l_down, r_up, r_mid, r_down] = [...own!, ...theirs!].map(({ length }) => length);
  return {
    l_guildId: guild.gid,
    r_guildId: other?.gid ?? 0,
    r_guildName: other?.name,
    l_serverName: areaName(context, guild.serverId),
    r_serverName: other && areaName(context, other.serverId),
    my_road: own!.findIndex(ids => ids.includes(player.id)) + 1,
    l_up,
    l_mid,
    l_down,
    r_up,
    r_mid,
    r_down,
  };
}

export const membersOn = (road: number, ids: readonly number[], context: World) => ({
  road,
  list: ids.map(id => shownWith(id, context)),
});

// The fight

/** As the player's guild sees it. */
function ownBattle(player: Player, context: Context) {
  const { guild, war } = enter(player, context);
  const battle = battleOf(war, guild);
  const side = battle?.guilds.indexOf(guild.gid) ?? 0;
  // Compared with undefined because 0 is a valid winner. `roads` is also missing after a bye.
  return { roads: battle?.winSide === undefined ? undefined : battle.roads, side, war };
}

/**
 * The third entry of a duel is the side that won it, so the same duel is 1 for one guild and 2 for
 * the other.
 */
const fightOf = ({ duels }: Road, side: number): RoadFight => ({
  round: duels.length,
  fight: duels.map(duel => ({ status: duel[2] === side ? 1 : 2 })),
});

export function progress(player: Player, context: Context) {
  const { roads, side } = ownBattle(player, context);
  if (!roads) return {};
  const [top, mid, down] = roads.map(road => fightOf(road, side));
  return { top, mid, down };
}

export function records(player: Player, road: number, context: Context) {
  const { roads, side, war } = ownBattle(player, context);
  const fought = roads?.[indexOf(road)] ?? refuse('has not been fought');
  // The outcome is fixed when the fight begins, but replays wait until the road's duels have had
  // their time: with 4 duels, 4 * `ROUND_SECONDS` after `fightAt`.
  if (context.now < war.fightAt + fought.duels.length * ROUND_SECONDS) refuse('is still fought');
  return {
    record: fought.duels.map((duel, i) => {
      // The asking guild always comes first. For side 1 the order is [1, 0], which takes fighter
      // `duel[1]` with life `duel[4]`, then `duel[0]` with `duel[3]`.
      const sides = [side, 1 - side].map(each => {
        const fighter = fighterOf(duel[each]!, contextOf(player)) ?? {};
        return { ...fighter, lifePercBef: duel[3 + each] };
      });
      // Built from values that stay the same between requests. It uses `duel[0]` and not the own
      // fighter, so both guilds get the same seed for a duel.
      const seed = luckOf('war duel', war.fightAt, road, i, duel[0]).below(2 ** 32);
      return decided([sides[0]!], [sides[1]!], duel[2] === side ? 0 : 1, seed);
    }),
  };
}

export function dayResult(player: Player, day: number, context: Context) {
  const { guild, camp, war } = enter(player, context);
  const result = resultOf(context, guild);
  const own = result?.own[player.id];
  // Just the last counted round is kept, so another day gives an empty answer, as does a player
  // who didn't stand on a road. Someone who stood there without a victory still has an entry.
  if (result?.round !== day || !own) return {};
  return {
    list: result.best.map(({ id, kills: value }) => {
      const { name, role_type, skins } = showOf(context.players.find(id)!);
      return { name, value, role_type, skins };
    }),
    status: result.status,
    kill: own.kills,
    roundScore: own.score,
    totalScore: camp.scores[player.id],
    open_dt: war.fightAt,
  };
}

// Rankings

export function guildAt(
  context: World,
  { gid, score }: { gid: number; score: number },
  place: number,
): WarGuild {
  // Scores outlive their guild. One that can't be found keeps its place under a substitute name,
  // and its area is worked out from the number alone.
  const { name, flag1, flag2 } = findGuild(context, gid) ?? { name: '已解散', flag1: 0, flag2: 0 };
  return { rank: place, name, serverName: areaName(context, areaOfGuild(gid)), score, flag1, flag2 };
}

export function season(player: Player, context: Context) {
  const { guild, war } = enter(player, context);
  const places = ranking(war, 'season');
  const own = places.findIndex(({ gid }) => gid === guild.gid);
  // The window starts one place above the own guild and is pushed back at the end of the list. Of
  // 10 places, index 5 shows places 5 to 8 and index 9 shows 7 to 10. The first guild, one without
  // a score, and lists shorter than `GROUP` start at the top.
  const first = Math.max(0, Math.min(own - 1, places.length - GROUP));
  const score = places[own]?.score ?? 0;
  const { season: number, round } = seasonNow(context, player);
  // In round 2 with `weekDay` 3 this is 7 + 3 = 10.
  return {
    season: number,
    day: (round - 1) * 7 + weekDay(context.now),
    grade: gradeOf(score),
    score,
    guilds: places.slice(first, first + GROUP).map((place, i) => guildAt(context, place, first + i + 1)),
    fame: war.legends.map(({ week, uid, fight, score: won }) => {
      const { name: sName, head, role_type: roleType, serverId } = showOf(context.players.find(uid)!);
      return { ...seasonNow(context, player, week), uid, serverId, roleType, head, sName, fight, score: won };
    }),
  };
}

/**
 * Keeps the order given, so callers sort beforehand. The ids must belong to known players, as the
 * lookup isn't checked.
 */
export const entriesOf = (context: World, values: readonly { id: number; value: number }[]): RankEntry[] =>
  values.map(({ id, value }) => ({ ...showOf(context.players.find(id)!), value }));
