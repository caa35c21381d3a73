/*
 * Works out seasons, rankings and grades, and pays the prizes at the end of a week and of a
 * season. `closeWeek` is the last step of the week's timetable and needs the scores that `count`
 * has just added; in the last week of a season it goes on to `closeSeason`. `warOf` clears the
 * scores after that, not before. The war's legends come from `closeWeek`, or from `legendOf` for
 * weeks before the war was set up.
 */
import { GradeLevel } from '#features/guild-war/kinds';
import { rewardGroup, SEASON_WEEKS, seasonOf } from '#features/guild-war/timetable';
import { serverDay } from '#server/areas';
import type { World } from '#server/feature';
import { findGuild, memberOf, playersIn } from '#server/features/guild/guilds';
import type { Cost } from '#server/items';
import { sendMail } from '#server/people/mail';
import { areasAround } from '#server/people/rankings';
import { residentsOf } from '#server/people/residents';
import { strengthOf } from '#server/people/strength';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { weekNumber } from '#startup/game-calendar';
import type { Legend, Place, War } from './war';

declare module '#server/players' {
  interface Player {
    /** The last season in which he has stood on a road. */
    warSeason?: number;
  }
}

/** Texts of `mailRef`. */
const PLACE_MAIL = 1604;
const SCORE_MAIL = 1605;
const SEASON_MAIL = 1606;

/** Weeks of which the best fighters are remembered. */
export const REMEMBERED = 10;

/** When the oldest of the areas opened. */
export const firstWeek = (world: World, place: Place): number => {
  const areas = areasAround(world, place);
  return Math.min(
    ...world.areas.filter(({ serverId }) => areas.includes(serverId)).map(({ openDt }) => weekNumber(openDt)),
  );
};

/**
 * The week can be given because a war that is being caught up may lie behind the present one;
 * `closeWeek` passes `war.week` for that reason.
 */
export const seasonNow = (world: World, place: Place, week = weekNumber(world.now)) =>
  seasonOf(week, firstWeek(world, place));

/** One of the strongest, for weeks that nobody has seen. */
export function legendOf(world: World, place: Place, week: number): Legend {
  // Drawn from the area and the week, not from the time of asking. The fighter is one of the top
  // 30 residents, and a draw of 7 gives the score 300 + 70 = 370.
  const luck = luckOf('war legend', place.serverId, week);
  const strongest = areasAround(world, place)
    .flatMap(serverId => residentsOf(world, serverId))
    .sort((a, b) => b.fightScore - a.fightScore)
    .slice(0, 3 * REMEMBERED);
  const { id: uid, fightScore: fight } = luck.pick(strongest)!;
  return { week, uid, fight, score: 300 + 10 * luck.below(20) };
}

/** All guilds that have some score, the best first. */
export const ranking = (war: War, scores: 'scores' | 'season' = 'scores'): { gid: number; score: number }[] =>
  Object.entries(war[scores])
    .map(([gid, score]) => ({ gid: Number(gid), score }))
    .sort((a, b) => b.score - a.score || a.gid - b.gid);

/**
 * `findLast` relies on rows with rising scores: the last one reached counts. Below the first row
 * the grade is 1.
 */
export const gradeOf = (score: number): number =>
  tables.guildWarRanksRef.findLast(row => score >= row.score)?.grade ?? 1;

export function closeWeek(world: World, area: Place, war: War, at: number): void {
  const places = ranking(war);
  const { season, round } = seasonNow(world, area, war.week);
  // The made-up legend is the mark to beat: a player takes its place with a higher score, an equal
  // one isn't enough.
  let legend = legendOf(world, area, war.week);
  for (const [i, { gid }] of places.entries()) {
    const guild = findGuild(world, gid);
    // A camp that is still from another week has nothing to do with this ranking, so its scores
    // are ignored.
    const scores = guild?.war?.week === war.week ? guild.war.scores : {};
    for (const [id, score] of Object.entries(scores)) {
      // Who has changed guilds is paid by his own.
      const player = guild && memberOf(guild, Number(id)) && world.players.find(Number(id));
      if (!player) continue;
      // Reckoned for the time of closing, `at`, and not for the moment at which the step is made
      // up.
      const group = rewardGroup(serverDay(player, { now: at, areas: world.areas }), at);
      // The end is excluded: [1, 8] covers 1 to 7. The places in `section` below include both
      // ends.
      const isOf = ({ day: [from, to] }: { day: readonly [number, number] }) => from <= group && group < to;
      const forPlace = tables.guildWarRewardsRef.find(
        row => isOf(row) && row.section[0] <= i + 1 && i + 1 <= row.section[1],
      );
      const forScore = tables.guildWarPersonalRewardsRef.findLast(row => isOf(row) && row.score <= score);
      mailPrize(player, at, PLACE_MAIL, [String(i + 1)], forPlace?.reward);
      mailPrize(player, at, SCORE_MAIL, [String(score)], forScore?.reward);
      if (score > legend.score)
        legend = { week: war.week, uid: player.id, fight: strengthOf(world, player.id), score };
    }
  }
  // The newest goes in front and the oldest drops out beyond `REMEMBERED`.
  war.legends = [legend, ...war.legends].slice(0, REMEMBERED);
  if (round === SEASON_WEEKS) closeSeason(world, war, season, at);
}

/** Also for members who were away in its last week. */
function closeSeason(world: World, war: War, season: number, at: number): void {
  for (const { gid, score } of ranking(war, 'season')) {
    const guild = findGuild(world, gid);
    const grade = gradeOf(score);
    const row = tables.guildWarRanksRef.find(each => each.grade === grade);
    // Paid are present members who stood on a road at some time in this season; the grade is that
    // of the guild they are in now.
    for (const player of guild ? playersIn(world, guild) : [])
      if (player.warSeason === season)
        mailPrize(player, at, SEASON_MAIL, [String(season), GradeLevel[grade - 1]!], row?.reward);
  }
}

function mailPrize(
  player: Parameters<typeof sendMail>[0],
  at: number,
  mail: number,
  words: string[],
  prize: readonly Cost[] | undefined,
): void {
  // No matching row means no prize, and then no mail either.
  if (prize) sendMail(player, mail, words, prize, at);
}
