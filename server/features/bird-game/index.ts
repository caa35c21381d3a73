/*
 * Keeps the books for a flying game that runs in the client. A start spends a play and opens a
 * flight in the record, and an end must match that flight before its score counts. Scores then
 * feed the rewards of a level, the tasks and the ranking by total score. The same service stands
 * behind two activities, each run bringing its own record.
 */
import {
  BirdOption,
  type BirdRecord,
  type BirdRow,
  birdProgress,
  mostScore,
  noFlights,
} from '#features/bird-game/rows';
import { progressOf } from '#features/minigames/tasks';
import type { ActivityService, Run } from '#server/activities';
import { awaitPrizes } from '#server/activities/rank-prizes';
import { type Feature, refuse } from '#server/feature';
import { giveAll, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

type BirdRun = Run<BirdRecord>;

const {
  activityGenericGameBirdRef: rows = [],
  activityGenericGameBirdTaskRef: tasks = [],
  activityGenericGameBirdRankRef: ranks = [],
  activityGenericGameBirdConfigRef: config,
} = tables;

/** What tasks count only today, by the kinds of their conditions. */
const OF_TODAY: readonly number[] = [1, 2];

/** Points of a resident for each time he has flown. */
const USUAL_SCORE = 6;

/**
 * Also serves as the check that a level exists in the group of this run.
 */
function rowOf({ group }: BirdRun, level: number): BirdRow {
  return rows.find(row => row.group === group && row.level === level) ?? refuse('no such level');
}

function newDay({ record, day }: BirdRun): void {
  // May be called often: within the same day it changes nothing.
  if (record.day === day) return;
  const daily = tasks.filter(({ condit: [kind] }) => OF_TODAY.includes(kind)).map(({ id }) => id);
  record.day = day;
  // Fills the plays up instead of adding to them. With 3 plays a day, 2 left over become 3, while
  // 5 stay 5.
  record.playNum = Math.max(record.playNum, config!.plays);
  record.todayScore = 0;
  record.todayIntoNum = 0;
  // Forgetting the claims of daily tasks lets them be claimed again, and other tasks stay claimed.
  record.taskReward = record.taskReward.filter(id => !daily.includes(id));
}

/** A flight that never came to its end, as when the connection broke, is flown again without another play. */
function start(run: BirdRun, level: number): object {
  const { record, context } = run;
  // Called for its refusal alone, before a play is spent on a level that does not exist.
  rowOf(run, level);
  if (!record.flight) {
    if (record.playNum <= 0) refuse('no plays are left');
    record.playNum--;
    record.todayIntoNum++;
  }
  // An open flight is replaced, so its time runs from this start and the level may be another one.
  record.flight = { level, at: context.now };
  return {};
}

function end(run: BirdRun, level: number, score: number): object {
  const { player, record, context } = run;
  const { flight } = record;
  // Without an open flight the left side is undefined, so that case is refused here as well.
  if (flight?.level !== level) refuse('no such flight has begun');
  // The possible score depends on the time since the start. A refusal here leaves the flight open.
  if (score > mostScore(rowOf(run, level), context.now - flight.at)) refuse('nobody flies so fast');
  // Closing the flight keeps the same end from counting twice.
  record.flight = null;
  const best = record.levelScore[level] ?? 0;
  // A level keeps its best score, whereas the totals below add up every flight that counts.
  record.levelScore[level] = Math.max(best, score);
  record.todayScore += score;
  record.totalScore += score;
  awaitPrizes(run);
  const [itemId, scoreForOne, most] = config!.prize;
  // With one item for 10 points and at most 5 items, a score of 37 gives 3, 80 gives 5, and 9
  // gives none.
  const amount = Math.min(most, Math.floor(score / scoreForOne));
  return { reward: amount > 0 ? giveAll(player, [[itemId, amount]]) : [], isBest: score > best };
}

function buyPlay({ player, record }: BirdRun): object {
  // Plays can be bought only one at a time, once none is left.
  if (record.playNum > 0) refuse('there are plays left');
  const consumeItems = pay(player, config!.game1PlayTimesCost);
  record.playNum++;
  return { consumeItems };
}

function claimTask({ player, group, record }: BirdRun, taskId: number): object {
  const task = tasks.find(row => row.group === group && row.id === taskId) ?? refuse('no such task');
  if (record.taskReward.includes(taskId)) refuse('claimed already');
  // A condition holds its kind and then the value to be reached, and reaching it exactly is
  // enough.
  if (progressOf(task, birdProgress(record)) < task.condit[1]) refuse('the task is not done');
  record.taskReward.push(taskId);
  return { reward: giveAll(player, task.reward) };
}

/** The flight is the client's; plays, scores and rewards are kept here. */
const birdGame: ActivityService<BirdRecord> = {
  begin: noFlights,
  renew: newDay,
  option(run, { opt, level = 0, score = 0, taskId = 0 }) {
    if (run.isOver) refuse('the activity is over');
    switch (opt) {
      case BirdOption.start:
        return start(run, level);
      case BirdOption.end:
        return end(run, level, score);
      case BirdOption.buyPlay:
        return buyPlay(run);
      case BirdOption.claimTask:
        return claimTask(run, taskId);
      default:
        return refuse('no such operation');
    }
  },
  reward(run, level, index) {
    const { player, record } = run;
    // An entry names the item, its amount and the score it asks for. The request points to it by
    // its place in the list.
    const [itemId, amount, score] = rowOf(run, level).reward[index] ?? refuse('no such reward');
    // Claims are kept per level as places in that list, so the same index can be claimed once on
    // each level.
    const claimed = record.rewards[level] ?? [];
    if (claimed.includes(index)) refuse('claimed already');
    if ((record.levelScore[level] ?? 0) < score) refuse('the score is too low');
    record.rewards[level] = [...claimed, index];
    return giveAll(player, [[itemId, amount]]);
  },
  rankedBy: ({ totalScore }) => totalScore,
  // Fifty flights count as 300 points in the ranking.
  ofResidents: times => times * USUAL_SCORE,
  prizeFor: (group, rank) =>
    ranks.find(({ section: [first, last], ...row }) => row.group === group && first <= rank && rank <= last)
      ?.reward,
};

export default {
  activities: {
    [ACTIVITY_MODE_TYPE.BOBO_ADVENTURE]: birdGame,
    [ACTIVITY_MODE_TYPE.BOBO_ADVENTURE_2]: birdGame,
  },
} satisfies Feature;
