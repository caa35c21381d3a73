/*
 * Runs the quiz of the guilds on one shared contest. `step` wakes itself again and again, reads
 * from the clock which phase it is, opens the day's contest and lets `goOn` settle questions,
 * start rounds and announce what is new. Requests from players only add them or change their side
 * in `contest.options`; points, pay and who is out are decided in `check`, after a question's time
 * is up. The rankings read the scores of the latest contest, which stay until the next one is
 * opened.
 */
import { QuizStatus } from '#features/guild-quiz/timetable';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { asMember, type Guild, guildsOf, leaderOf } from '#server/features/guild/guilds';
import { giveAll } from '#server/items';
import { areasAround } from '#server/people/rankings';
import { type Player, showOf } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import {
  answerOf,
  beginOn,
  type Contest,
  contestantsOf,
  contestOf,
  countOf,
  endOf,
  openContest,
  type Phase,
  perRound,
  phaseOf,
  playersIn,
  questionTotal,
} from './contest';

/** Seconds between two looks at who stands where. */
const LOOK = 2;

/** Players whose looks a client asks for at once. */
const MOST = 100;

/**
 * Follows the real sides 0 and 1, for a player who hasn't joined.
 */
const NO_SIDE = 2;

// What goes on by itself

/** Areas that meet, each once. */
function groupsOf(world: World): number[][] {
  const known = new Set<number>();
  return world.areas.flatMap(area => {
    const group = areasAround(world, area);
    // Each area of a group would yield that group again, and its contestants would be scored and
    // paid once per area. With 1 and 2 meeting and 3 alone, the result is [[1, 2], [3]].
    if (group.some(serverId => known.has(serverId))) return [];
    for (const serverId of group) known.add(serverId);
    return [group];
  });
}

/** Who stands right has a point and is paid; all others are out for this round. */
function check(world: World, contest: Contest, index: number): void {
  const answer = answerOf(contest, index);
  for (const areas of groupsOf(world)) {
    // Residents are placed as of the moment when time ran out, not as of now, so a late step gives
    // them the same result. Whoever is already out is missing from this list and can't score.
    const contestants = contestantsOf(world, areas, contest, endOf(contest.day, index));
    const right = new Set(contestants.filter(({ option }) => option === answer).map(({ id }) => id));
    // Residents collect points like players do, which is what puts them and their guilds in the
    // rankings.
    for (const id of right) contest.scores[id] = (contest.scores[id] ?? 0) + 1;
    for (const { id } of contestants) if (!right.has(id)) contest.out.push(id);
    // Everyone who joined hears the answer, even those who are out; only those who were right are
    // paid.
    for (const player of playersIn(world, areas, contest)) {
      if (right.has(player.id)) giveAll(player, tables.guildParameterRef.AnswerRewards);
      contextOf(player).push('onQuizContestQuestionCheck', { answer });
    }
  }
}

/** Residents who have changed sides since the last look. */
function tellSides(world: World, contest: Contest): void {
  for (const areas of groupsOf(world)) {
    const players = playersIn(world, areas, contest);
    // With nobody to tell, working out where the residents stand can be spared.
    if (players.length === 0) continue;
    const contestants = contestantsOf(world, areas, contest);
    const before = new Map(
      contestantsOf(world, areas, contest, world.now - LOOK).map(({ id, option }) => [id, option]),
    );
    // Players never turn up here, because both lists read their current side from the contest;
    // `answer` has told of their moves at once. What differs are residents, whose side follows
    // from the time.
    const moved = contestants.filter(({ id, option }) => before.get(id) !== option);
    for (const player of players) {
      const { push } = contextOf(player);
      push('onQuizContestUpdateInfo', { optionPlayerCount: countOf(contestants) });
      for (const { id, option } of moved)
        push('onQuizContestPlayerAnswer', { playerId: id, optionId: option });
    }
  }
}

function goOn(world: World, contest: Contest, { status, round, index }: Phase): void {
  // Counts the questions whose time is up. While question index 3 is open these are 0 to 2, so 3;
  // once its answer is shown, 4. Before the first question the index is -1, which gives 0.
  const answered = status === QuizStatus.question ? index : index + 1;
  // Catches up on all that earlier steps missed. After the end the count would be one too many,
  // hence the limit.
  while (contest.checked < Math.min(answered, questionTotal)) check(world, contest, contest.checked++);
  const players = world.players.list.filter(({ id }) => contest.options[id] !== undefined);
  // Has to come after the checks: a wrong answer to the last question of a round would otherwise
  // keep its player out of the next. The pause already belongs to the new round, so all are back
  // in when it starts.
  if (round > contest.round) {
    contest.round = round;
    contest.out = [];
    for (const player of players) contextOf(player).push('onQuizContestNewRound', {});
  }
  if (status !== QuizStatus.question) return;
  // `asked` is one past the last question announced, so each is announced once; later steps within
  // the same question only report who has moved.
  if (contest.asked <= index) {
    contest.asked = index + 1;
    for (const player of players) contextOf(player).push('onQuizContestNewQuestion', {});
  } else tellSides(world, contest);
}

const step = timer('the quiz goes on', (world: World) => {
  const day = dayNumber(world.now);
  let contest = contestOf(world);
  const phase = phaseOf(day, world.now);
  // True once a day, at the first step after the beginning. A step that comes late still opens the
  // contest, and `goOn` then settles all that is due in one go.
  if (phase.status !== QuizStatus.none && contest?.day !== day) {
    contest = openContest(world);
    for (const player of world.players.list)
      if (player.guildId) contextOf(player).push('onQuizContestBegin', {});
  }
  // The contest of an earlier day is left as it is, for the rankings.
  if (contest?.day === day) goOn(world, contest, phase);
  // During a question it looks every two seconds, but never past its end: with three seconds left
  // it wakes after two, then after one. Other phases need nothing until they are over.
  const next = phase.status === QuizStatus.question ? Math.min(phase.until, world.now + LOOK) : phase.until;
  // At least one second, so that a step can't be set for the very moment it runs in.
  world.after(Math.max(1, next - world.now), step, {});
});

/**
 * The first step is set when the shared record is made. The empty object only marks that this has
 * been done, so that a second chain of steps isn't started beside the first.
 */
const clock = shared('clock of the quiz', world => {
  world.after(1, step, {});
  return {};
});

// What players do

function running(player: Player, context: Context) {
  asMember(context, player);
  const contest = contestOf(context);
  // Measured from the contest's own day, so yesterday's counts as over even before today's is
  // opened. The 0 only fills in where there is no contest, which is refused next.
  const phase = phaseOf(contest?.day ?? 0, context.now);
  if (!contest || phase.status === QuizStatus.over) refuse('no quiz is on');
  return { contest, phase };
}

function join(player: Player, context: Context) {
  const { contest } = running(player, context);
  // Joining again keeps the side he has and tells nobody.
  if (contest.options[player.id] !== undefined) return {};
  // Everyone stands somewhere from the start; who never answers is judged by this side.
  const option = context.random.below(2);
  // Set before the others are looked up, so the newcomer is among those who are told.
  contest.options[player.id] = option;
  for (const other of playersIn(context, areasAround(context, player), contest))
    contextOf(other).push('onQuizContestPlayerJoin', { option, joinPlayerInfo: showOf(player) });
  return {};
}

/** Only while there is time. */
function answer(player: Player, option: number, context: Context) {
  const { contest, phase } = running(player, context);
  if (phase.status !== QuizStatus.question) refuse('too late');
  if (contest.options[player.id] === undefined || contest.out.includes(player.id)) refuse('is out');
  if (option > 1) refuse('no such side');
  // May be changed as often as he likes while the question is open, since only the side at the
  // check counts.
  contest.options[player.id] = option;
  for (const other of playersIn(context, areasAround(context, player), contest))
    contextOf(other).push('onQuizContestPlayerAnswer', { playerId: player.id, optionId: option });
  return {};
}

function basicInfo(player: Player, context: Context) {
  const today = dayNumber(context.now);
  const contest = contestOf(context);
  // Doesn't go through `running`, so it also answers when no quiz is on; without a contest,
  // today's times are used.
  const { status, round, question, index } = phaseOf(contest?.day ?? today, context.now);
  const isOn = contest && status !== QuizStatus.over && status !== QuizStatus.none;
  // Before this evening's start the next quiz is today's, afterwards tomorrow's.
  const next = context.now < beginOn(today) ? today : today + 1;
  const selfInfo = {
    option: contest?.options[player.id] ?? NO_SIDE,
    failed: Number(contest?.out.includes(player.id) ?? false),
    score: contest?.scores[player.id] ?? 0,
  };
  // Between questions the id is 0. `lastTime` is the start of the contest while it is on, and
  // otherwise the start of the next.
  return {
    basic: {
      status,
      round,
      question,
      questionTotal,
      selfInfo,
      questionId: question > 0 ? contest?.questions[index] : 0,
      roundFinalQuestion: perRound,
      lastTime: isOn ? beginOn(contest.day) : beginOn(next),
    },
    optionPlayerCount: isOn ? countOf(contestantsOf(context, areasAround(context, player), contest)) : [0, 0],
  };
}

// Rankings

const scoreOf = (contest: Contest | undefined, { members }: Guild): number =>
  members.reduce((sum, { id }) => sum + (contest?.scores[id] ?? 0), 0);

function guildRanking(player: Player, context: Context) {
  const contest = contestOf(context);
  // Points are summed over the members a guild has now, so they move with a player who changes
  // guilds. Guilds without points have no place.
  const places = areasAround(context, player)
    .flatMap(serverId => guildsOf(context, { serverId }))
    .map(guild => ({ guild, score: scoreOf(contest, guild) }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score);
  const entryOf = ({ guild, score }: (typeof places)[number]) => {
    const { name, flag1, flag2 } = guild;
    const leader = context.players.find(leaderOf(guild).id);
    return { name, flag1, flag2, score, leader: leader && showOf(leader) };
  };
  // Without a place this is -1: `selfInfo` is then undefined and `selfRank` 0.
  const own = places.findIndex(({ guild }) => guild.gid === player.guildId);
  return { list: places.map(entryOf), selfInfo: places[own] && entryOf(places[own]), selfRank: own + 1 };
}

function playerRanking(player: Player, startPos: number, endPos: number, context: Context) {
  const scores = contestOf(context)?.scores ?? {};
  const areas = areasAround(context, player);
  // The scores hold contestants of all areas, so those who don't meet the player's area are
  // dropped; ranks are counted after that.
  const places = Object.entries(scores)
    .map(([id, score]) => ({ id: Number(id), score }))
    .sort((a, b) => b.score - a.score)
    .filter(({ id }) => areas.includes(context.players.find(id)?.serverId ?? 0));
  // `endPos` is included: 0 to 9 gives ten entries, while 0 to 500 stops at position 100.
  return {
    list: places
      .slice(startPos, Math.min(endPos, startPos + MOST) + 1)
      .map(({ id, score }) => ({ showInfo: showOf(context.players.find(id)!), score })),
    selfScore: scores[player.id] ?? 0,
    selfRank: places.findIndex(({ id }) => id === player.id) + 1,
  };
}

/** Each evening the guilds of several areas say what is right and what is wrong. */
export default {
  // Started for everywhere at once, not per area, as there is a single contest.
  begin: (_, context) => void clock(context, everywhere),
  needs: Functions.GUILD_QUIZ,
  services: [
    serve('area.areaHandler.joinQuizContest', (player, _, context) => join(player, context)),
    serve('cross.crossQuizContestHandler.getBasicInfo', (player, _, context) => basicInfo(player, context)),
    serve('cross.crossQuizContestHandler.getJoinPlayerList', (player, _, context) => {
      const { contest } = running(player, context);
      const contestants = contestantsOf(context, areasAround(context, player), contest);
      // Who is out stands on neither side and is missing from both lists.
      const side = (wanted: number) => ({
        playerIdList: contestants.filter(({ option }) => option === wanted).map(({ id }) => id),
      });
      return { optionList: [side(0), side(1)] };
    }),
    serve('cross.crossQuizContestHandler.getJoinPlayerShowInfoList', (player, { playerIdList }, context) => {
      const { contest } = running(player, context);
      // Ids beyond the limit, and those not on the stage, are left out without an error.
      const wanted = new Set(playerIdList.slice(0, MOST));
      const here = contestantsOf(context, areasAround(context, player), contest);
      return {
        playerShowInfoList: here
          .filter(({ id }) => wanted.has(id))
          .map(({ id }) => showOf(context.players.find(id)!)),
      };
    }),
    serve('cross.crossQuizContestHandler.answer', (player, body, context) =>
      answer(player, body.answer, context),
    ),
    serve('cross.crossQuizContestHandler.getGuildTopList', (player, _, context) =>
      guildRanking(player, context),
    ),
    serve('cross.crossQuizContestHandler.getPlayerTopList', (player, { startPos, endPos }, context) =>
      playerRanking(player, startPos, endPos, context),
    ),
  ],
} satisfies Feature;
