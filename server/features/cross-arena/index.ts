/*
 * Answers the client's calls for the ranking, the fights and the sign-up of this arena, and keeps
 * what a player has done in `player.crossArena`. He first reports fights against grading robots to
 * `endOfGrading`, until their number reaches `orientationNum`; from then on `ownGrade` lets him
 * fight for places. `challenge` fights against a player at once and leaves the outcome for
 * `endOfMatch`, while a robot is fought by the client and paid for and settled in `endOfRobot`.
 * Both ways go through `settle`, which reads points from a grade that `gradeOf` built before the
 * fight.
 */
import type { FightRecord } from '#messages/records/fight-record';
import type { RankEntry } from '#messages/records/player-show';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { rows } from '#server/features/arena/ladder';
import { fight, fighterOf } from '#server/fight-records';
import { asOfNow, give, giveAll, held, pay } from '#server/items';
import { rankIn } from '#server/people/rankings';
import { sharedFight } from '#server/people/shared-fights';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { dayNumber, weekStart } from '#startup/game-calendar';
import { ChatBattleType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { entryOf, type Grade, gradeOf, gradingRobot, isRobot } from './grades';
import { watchSeason } from './season-end';
import { beginSeason, closeOf, isRanked, isResting, type Settled, seasonState } from './seasons';

const { ItemIdArenaAll } = ItemIdStatic;
const { arenaData } = rows;

/** Fights that are kept of each player. */
const KEPT = 20;

/** A hero can beat what is somewhat stronger than he is; his client says whether he has. */
const BEATABLE = 2;
/** No fight is over sooner, in seconds. */
const SHORTEST = 5;

/** Each day begins with all tickets; what is left of yesterday counts. */
function fillTickets(player: Player, day: number) {
  // `info` runs this on each request, so the day is noted first and later calls give nothing. With
  // 5 tickets a day and 2 left over, 3 are given; with 5 or more left, none.
  if (player.crossArena.ticketDay === day) return [];
  player.crossArena.ticketDay = day;
  const lacking = arenaData.stepEverydayNum - held(player, ItemIdArenaAll);
  return lacking > 0 ? give(player, ItemIdArenaAll, lacking) : [];
}

/**
 * Answers the stored list itself, not a copy: `settle` adds to it by a plain `push`. The first
 * call on a new day replaces the list, so everybody can be challenged again.
 */
function challengedToday({ crossArena }: Player, { now }: Context): number[] {
  const day = dayNumber(now);
  if (crossArena.challenged.day !== day) crossArena.challenged = { day, ids: [] };
  return crossArena.challenged.ids;
}

function info(player: Player, first: number, last: number, context: Context) {
  // The clock and the player's season must be up to date before anything is read, as `beginSeason`
  // may reset his grade, points and fights, on which the rest of the answer depends.
  watchSeason(context);
  beginSeason(player, context);
  const { crossArena } = player;
  const { season } = seasonState(context);
  const grade = gradeOf(player, crossArena.grade, context);
  const selfRank = rankIn(grade.places, player);
  const isGraded = isRanked(player, season);
  const times = {
    openTime: weekStart(season),
    closeTime: closeOf(season),
    nextOpenTime: weekStart(season + 1),
  };
  // Positions count from 1 and include the last, so 1 to 10 becomes `slice(0, 10)`. Who is not
  // graded yet gets an empty list and, unless it is the recess, the robot he has to fight next.
  return {
    ...times,
    stage: crossArena.grade,
    status: Number(crossArena.joined > season),
    list: isGraded
      ? grade.places.slice(Math.max(0, first - 1), last).map(place => entryOf(place, grade, context))
      : [],
    fightIds: challengedToday(player, context),
    lastRank: crossArena.lastRank,
    lastScore: crossArena.lastScore,
    fight: crossArena.fights,
    win: crossArena.wins,
    ...(isGraded || isResting(context) ? {} : { robot: gradingRobot(player, context) }),
    selfInfo: entryOf({ id: player.id, value: crossArena.points }, grade, context),
    selfRank,
    totalLen: grade.places.length,
    tickets: fillTickets(player, dayNumber(context.now)),
  };
}

// Fights

/** The grade in which the player fights for places now. */
function ownGrade(player: Player, context: Context): Grade {
  // Both ways to fight for places begin here. In the recess `isRanked` can still be true, so it
  // has to be refused separately.
  if (isResting(context)) refuse('the season is over');
  if (!isRanked(player, seasonState(context).season)) refuse('the player has no grade yet');
  return gradeOf(player, player.crossArena.grade, context);
}

function checkClaim(player: Player, robot: RankEntry, isWin: boolean, { now, totals }: Context): void {
  const { crossArena } = player;
  // The time is noted only when both checks have passed, so a refused claim does not put off the
  // next one. A claimed victory passes up to exactly twice the player's strength: with 500 he can
  // beat a robot of 1000, but not one of 1001. A defeat is believed whatever the strength.
  if (now - crossArena.lastFight < SHORTEST) refuse('no fight is over so soon');
  if (isWin && Number(robot.fightScore) > BEATABLE * totals().fightScore) refuse('he cannot have won');
  crossArena.lastFight = now;
}

/** Moves the points of a fight that was decided; answers what both have now, and what it has changed. */
function settle(player: Player, enemyId: number, grade: Grade, isWin: boolean, context: Context) {
  const { gains } = seasonState(context);
  const pointsOf = (id: number) => grade.places.find(place => place.id === id)?.value ?? 0;
  // Both values are read before anything moves, so each side's change is worked out from the
  // points at the beginning of the fight.
  const [own, enemy] = [pointsOf(player.id), pointsOf(enemyId)];
  const won = rows.getAreanWinScore(Math.abs(own - enemy));
  // The loser gives up half of what the winner gets, rounded down, but keeps at least 1 point of
  // those he had. If 15 are won, 7 are lost; who has only 5 loses 4.
  const change = (points: number, hasWon: boolean) =>
    hasWon ? won : -Math.min(Math.floor(won / 2), points - 1);
  const [selfAdd, enemyAdd] = [change(own, isWin), change(enemy, !isWin)];
  player.crossArena.points += selfAdd;
  // `gradeOf` reads a player's points from his own record, but works out a resident's from the
  // time and adds `gains`. A change to a resident therefore has to be kept in `gains`, or it would
  // be gone with the next ranking.
  const other = isRobot(enemyId) ? undefined : context.players.find(enemyId);
  if (other && !isTownsman(other)) other.crossArena.points += enemyAdd;
  else gains[enemyId] = (gains[enemyId] ?? 0) + enemyAdd;
  // Counts for the rest of the day whether he won or lost; `challenge` and `endOfRobot` look it
  // up.
  challengedToday(player, context).push(enemyId);
  return { selfScore: own + selfAdd, selfAdd, enemyScore: enemy + enemyAdd, enemyAdd };
}

function fightPlayer(player: Player, enemyId: number, grade: Grade, context: Context) {
  const consumeItems = pay(player, [ItemIdArenaAll, 1]);
  const [left, right] = [player.id, enemyId].map(id => fighterOf(id, context) ?? refuse('nobody to fight'));
  const record = fight([left!], [right!], context.random);
  // Side 0 is the left one, where the player was put.
  const isWin = record.winSide === 0;
  const scores = settle(player, enemyId, grade, isWin, context);
  const rewards = isWin ? giveAll(player, arenaData.stepAward) : [];
  player.crossArena.records = [record, ...player.crossArena.records].slice(0, KEPT);
  // Everything is booked by now. This keeps the numbers for `endOfMatch`, which the client calls
  // after it has shown the fight; the next fight against a player replaces them.
  player.crossArena.settled = { record, consumeItems, rewards, ...scores };
  return { record };
}

/** The fight was settled when it began, so that nobody can run away from a defeat. */
function endOfMatch(player: Player): Settled {
  const { settled } = player.crossArena;
  if (!settled) refuse('no fight');
  const { consumeItems = [], rewards = [] } = settled;
  return {
    ...settled,
    consumeItems: asOfNow(player, consumeItems),
    rewards: asOfNow(player, rewards),
  };
}

/**
 * For a robot this only answers whom to fight: no ticket is taken and no points move until
 * `endOfRobot`. A player is fought here and now.
 */
function challenge(player: Player, targetId: number, context: Context) {
  const grade = ownGrade(player, context);
  if (held(player, ItemIdArenaAll) < 1) refuse('no ticket');
  const challenged = challengedToday(player, context);
  const others = grade.places.filter(({ id }) => id !== player.id && !challenged.includes(id));
  // A target of 0 asks for a random opponent. Any other must be in the same grade, not the player
  // himself and not challenged today, as the choice is made from the filtered list.
  const chosen = targetId === 0 ? context.random.pick(others) : others.find(({ id }) => id === targetId);
  if (!chosen) refuse('nobody whom he can challenge');
  if (isRobot(chosen.id)) return { robot: entryOf(chosen, grade, context) };
  return fightPlayer(player, chosen.id, grade, context);
}

/** The client has fought it. Nobody needs to tell before that he will. */
function endOfRobot(player: Player, robotId: number, isWin: boolean, context: Context) {
  // The checks of `challenge` are made again, because this call can come without it. They stand
  // before the payment, so a refused claim costs no ticket.
  const grade = ownGrade(player, context);
  const robot = grade.robots.get(robotId) ?? refuse('no such robot');
  if (challengedToday(player, context).includes(robotId)) refuse('challenged today');
  checkClaim(player, robot, isWin, context);
  const consumeItems = pay(player, [ItemIdArenaAll, 1]);
  const scores = settle(player, robotId, grade, isWin, context);
  return { consumeItems, rewards: isWin ? giveAll(player, arenaData.stepAward) : [], ...scores };
}

function endOfGrading(player: Player, isWin: boolean, context: Context) {
  // Has to come first: in a new week it sets the fights back to 0, without which last season's
  // count would refuse him as graded.
  beginSeason(player, context);
  const { crossArena } = player;
  if (isResting(context)) refuse('the season is over');
  if (crossArena.fights >= arenaData.orientationNum) refuse('he is graded');
  // The robot depends on `wins` and `fights`, so it must be looked up before they are raised; it
  // is then the same one that `info` showed.
  checkClaim(player, gradingRobot(player, context), isWin, context);
  crossArena.fights++;
  if (isWin) crossArena.wins++;
  // With the last grading fight the player becomes ranked, so his grade must be set in the same
  // step. A number of victories without a row leads to grade 1.
  if (crossArena.fights === arenaData.orientationNum)
    crossArena.grade = rows.winFieldMap.get(crossArena.wins)?.id ?? 1;
  return { rewards: isWin ? giveAll(player, arenaData.stepAward) : [] };
}

/**
 * The time stamp `dtMill` serves as the key of a fight. Fights that have dropped out of the kept
 * ones are not found.
 */
const recordOf = ({ crossArena }: Player, dtMill: number): FightRecord | undefined =>
  crossArena?.records.find(record => record.dtMill === dtMill);

// The best of all grades

function toplist(player: Player, first: number, last: number, context: Context) {
  // Goes from the highest grade down and stops once there are enough places, since each grade has
  // to be built anew. If the top two hold 30 each and 50 are asked for, the third is not built. A
  // place in a higher grade comes before all of a lower one, whatever the points.
  const places = [];
  for (let grade = rows.crossDanGradingRef.length; grade > 0 && places.length < last; grade--) {
    const all = gradeOf(player, grade, context);
    places.push(...all.places.map(place => ({ place, all, grade })));
  }
  const list = places
    .slice(Math.max(0, first - 1), last)
    .map(({ place, all, grade }) => ({ ...entryOf(place, all, context), valueStr: String(grade) }));
  return { list };
}

/** Grades in which players and robots of all servers around fight for places, for a season of a week. */
export default {
  needs: Functions.CROSS_ARENA,
  otherNeeds: { 'cross.crossArenaHandler.getRecordRead': null },
  begin(player, context) {
    // Fills in the state only where there is none, so a returning player keeps his own. Season 0
    // marks that he has not begun one.
    player.crossArena ??= {
      season: 0,
      grade: 1,
      points: 0,
      fights: 0,
      wins: 0,
      joined: 0,
      lastRank: 0,
      lastScore: 0,
      challenged: { day: 0, ids: [] },
      ticketDay: 0,
      lastFight: 0,
      records: [],
    };
    if (!isTownsman(player)) beginSeason(player, context);
  },
  newDay: beginSeason,
  fights: { [ChatBattleType.CROSS_ARENA]: (player, { dtMill }) => recordOf(player, dtMill) },
  services: [
    serve('cross.crossArenaHandler.getInfo', (player, { startPos, endPos }, context) =>
      info(player, startPos, Math.min(endPos, startPos + 50), context),
    ),
    serve('cross.crossArenaHandler.stageInitEnd', (player, { isWin }, context) =>
      endOfGrading(player, isWin === 1, context),
    ),
    serve('cross.crossArenaHandler.fight', (player, { targetId }, context) =>
      challenge(player, targetId, context),
    ),
    serve('cross.crossArenaHandler.fightEnd', (player, { isWin, robotId }, context) =>
      robotId ? endOfRobot(player, robotId, isWin === 1, context) : endOfMatch(player),
    ),
    serve('cross.crossArenaHandler.join', (player, _, context) => {
      const { season } = seasonState(context);
      if (!isResting(context)) refuse('only in the recess');
      if (player.crossArena.joined > season) refuse('registered already');
      // Registers for the coming week. `beginSeason` compares this number with the new season and
      // then lets him keep his grade, provided that he also has a rank from before.
      player.crossArena.joined = season + 1;
      return {};
    }),
    serve('cross.crossArenaHandler.getToplist', (player, { startPos, endPos }, context) =>
      toplist(player, startPos, Math.min(endPos, startPos + 50), context),
    ),
    serve('cross.crossArenaHandler.getRecordRead', (player, { targetId, dtMill }, context) => ({
      record:
        (targetId === player.id && recordOf(player, dtMill)) ||
        sharedFight(context, { targetId, dtMill, battleType: ChatBattleType.CROSS_ARENA }) ||
        refuse('nobody remembers that fight'),
    })),
  ],
} satisfies Feature;
