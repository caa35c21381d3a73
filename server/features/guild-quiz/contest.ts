import { QuizStatus, quizTimes } from '#features/guild-quiz/timetable';
import type { World } from '#server/feature';
import { residentsOf } from '#server/people/residents';
import type { Player } from '#server/players';
import { luckOf, Random } from '#server/random';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { dayNumber, timeOn } from '#startup/game-calendar';
import trueStatements from './true-statements.json';

const rules = tables.guildParameterRef;
const { AnsweringNumber, AnsweringTime } = rules;
const ROUNDS = 2;

const statements = tables.guildQuestionBankRef!;
const isTrue: ReadonlySet<number> = new Set(trueStatements);

/** Of the activity calendar. */
const ROW = 2;
const { realTime: [[hour = 0, minute = 0] = []] = [] } = tables.ActivitySchedule!.find(
  ({ id }) => id === ROW,
)!;

export const perRound = [AnsweringNumber];
export const questionTotal = ROUNDS * AnsweringNumber;

/** The contest of a day. Areas that meet have it together; all get the same questions. */
export interface Contest {
  day: number;
  /** Ids of all statements, round by round. */
  questions: number[];
  /** Sides of players who take part; residents think for themselves. */
  options: Record<number, number>;
  /** Answers that have been shown, and what has been announced. */
  checked: number;
  asked: number;
  round: number;
  /** Who is out in this round. */
  out: number[];
  /** Right answers of each. */
  scores: Record<number, number>;
}

const latest = shared('quiz of the guilds', (): { contest?: Contest } => ({}));

export const beginOn = (day: number): number => timeOn(day, [hour, minute]);

export function contestOf(world: World): Contest | undefined {
  return latest(world, everywhere).contest;
}

export function openContest(world: World): Contest {
  const day = dayNumber(world.now);
  const random = new Random(day);
  const left = statements.map(({ id }) => id);
  const questions = Array.from(
    { length: questionTotal },
    () => left.splice(random.below(left.length), 1)[0]!,
  );
  const contest = { day, questions, options: {}, checked: 0, asked: 0, round: 1, out: [], scores: {} };
  latest(world, everywhere).contest = contest;
  return contest;
}

// Time

export interface Phase {
  status: QuizStatus;
  round: number;
  question: number;
  /** Index among all questions. */
  index: number;
  /** When the next phase begins. */
  until: number;
}

const timesOn = (day: number, round: number, question: number) =>
  quizTimes(rules, beginOn(day), perRound, round, question) as Required<ReturnType<typeof quizTimes>>;

/** How far the contest of a day is. */
export function phaseOf(day: number, now: number): Phase {
  const begin = beginOn(day);
  if (now < begin) return { status: QuizStatus.none, round: 0, question: 0, index: -1, until: begin };
  for (let round = 1; round <= ROUNDS; round++) {
    const { roundStartTime } = timesOn(day, round, 1);
    const before = (round - 1) * AnsweringNumber - 1;
    const status = round === 1 ? QuizStatus.soon : QuizStatus.pause;
    if (now < roundStartTime) return { status, round, question: 0, index: before, until: roundStartTime };
    for (let question = 1; question <= AnsweringNumber; question++) {
      const { responseEndTime, endTime } = timesOn(day, round, question);
      const index = before + question;
      if (now < responseEndTime)
        return { status: QuizStatus.question, round, question, index, until: responseEndTime };
      if (now < endTime) return { status: QuizStatus.answer, round, question, index, until: endTime };
    }
  }
  return {
    status: QuizStatus.over,
    round: ROUNDS,
    question: 0,
    index: questionTotal,
    until: beginOn(day + 1),
  };
}

// Who takes part

/** Of the residents. */
const EAGER = 0.3;

export const answerOf = ({ questions }: Contest, index: number): number =>
  Number(isTrue.has(questions[index]!));

/** Where a resident stands: he knows more or less, and takes his time. */
function sideOfResident(contest: Contest, id: number, { status, index }: Phase, now: number): number {
  const choice = (question: number): number => {
    if (question < 0) return luckOf('first side', id, contest.day).below(2);
    const luck = luckOf('answer', id, contest.day * 100 + question);
    const knows = 0.55 + 0.4 * luckOf('knowledge', id).next();
    return luck.next() < knows ? answerOf(contest, question) : 1 - answerOf(contest, question);
  };
  if (status !== QuizStatus.question) return choice(index);
  const thinks = luckOf('thinks', id, contest.day * 100 + index).below(AnsweringTime - 2);
  return now >= timesOfQuestion(contest.day, index).startTime + thinks ? choice(index) : choice(index - 1);
}

const timesOfQuestion = (day: number, index: number) =>
  timesOn(day, Math.floor(index / AnsweringNumber) + 1, (index % AnsweringNumber) + 1);

/** When everybody has to stand somewhere. */
export const endOf = (day: number, index: number): number => timesOfQuestion(day, index).responseEndTime;

export interface Contestant {
  id: number;
  option: number;
}

/** Everybody on the stage of some areas that meet, without who is out. */
export function contestantsOf(
  world: World,
  areas: readonly number[],
  contest: Contest,
  now = world.now,
): Contestant[] {
  const phase = phaseOf(contest.day, now);
  const out = new Set(contest.out);
  const residents = areas
    .flatMap(serverId => residentsOf(world, serverId))
    .filter(({ id }) => luckOf('quiz', id, contest.day).next() < EAGER)
    .map(({ id }) => ({ id, option: sideOfResident(contest, id, phase, now) }));
  const players = playersIn(world, areas, contest).map(({ id }) => ({ id, option: contest.options[id]! }));
  return [...players, ...residents].filter(({ id }) => !out.has(id));
}

export const playersIn = (world: World, areas: readonly number[], { options }: Contest): Player[] =>
  world.players.list.filter(({ id, serverId }) => options[id] !== undefined && areas.includes(serverId));

/** Sides 0 and 1. */
export const countOf = (contestants: readonly Contestant[]): number[] =>
  [0, 1].map(side => contestants.filter(({ option }) => option === side).length);
