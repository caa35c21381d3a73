/*
 * Plays one evening's quiz from before its start to its end, with ann always right on the first
 * question and bob wrong. The clock is moved by hand, so each block depends on the time that the
 * ones before it have used up.
 */
import { expect, test } from 'vitest';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';
import trueStatements from './true-statements.json';

/**
 * The clock is advanced in milliseconds.
 */
const SECOND = 1000;
const HOUR = 3600 * SECOND;

function newcomer(game: InProcess, name: string): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  return friend;
}

test('who is right is paid and goes on, who is wrong waits for the next round', () => {
  // 10:00; the quiz begins at 19:05, its questions five minutes later.
  const game = startServerInProcess();
  const [ann, bob] = [newcomer(game, 'ann'), newcomer(game, 'bob')];
  const join = (who: Friend) => who.ask('area.areaHandler.joinQuizContest', {});
  const say = (who: Friend, answer: number) => who.ask('cross.crossQuizContestHandler.answer', { answer });
  const info = (who: Friend) => who.ask('cross.crossQuizContestHandler.getBasicInfo', {}).basic!;
  expect([join(ann), info(ann).status]).toMatchObject([{ errorCode: 500 }, 0]);

  // Brings 10:00 to 19:05:10, when one can join but nothing is asked yet.
  game.clock.advance(9 * HOUR + 310 * SECOND);
  expect([ann.heard('onQuizContestBegin').length, info(ann)]).toMatchObject([1, { status: 1, question: 0 }]);
  for (const who of [ann, bob]) join(who);
  // Her own joining is told to her, too.
  expect(ann.heard('onQuizContestPlayerJoin')).toHaveLength(2);
  expect(say(ann, 1)).toMatchObject({ errorCode: 500 });

  game.clock.advance(55 * SECOND);
  // Looked up anew at each call, because the statement asked depends on the day.
  const truth = () => Number(trueStatements.includes(info(ann).questionId!));
  const { status, round, question, questionTotal } = info(ann);
  expect([status, round, question, questionTotal]).toEqual([2, 1, 1, 10]);
  const before = ann.player.items[1006] ?? 0;
  say(ann, truth());
  say(bob, 1 - truth());
  // The refused answer leaves his wrong one standing.
  expect(say(bob, 7)).toMatchObject({ errorCode: 500 });
  // Past the time for answers, with the right one on show.
  game.clock.advance(11 * SECOND);
  expect([say(ann, 1), info(ann), info(bob)]).toMatchObject([
    { errorCode: 500 },
    { status: 3, selfInfo: { failed: 0, score: 1 } },
    { selfInfo: { failed: 1, score: 0 } },
  ]);
  // Five for one right answer.
  expect(ann.player.items[1006]).toBe(before + 5);
  for (const who of [ann, bob]) expect(who.heard('onQuizContestQuestionCheck')).toHaveLength(1);

  game.clock.advance(6 * SECOND);
  // Bob is refused because he is out, not because it is too late.
  expect([info(ann).question, say(bob, 1)]).toMatchObject([2, { errorCode: 500 }]);
  const here = ann.ask('cross.crossQuizContestHandler.getJoinPlayerList', {}).optionList!;
  // Only two players joined; the others are residents.
  expect(here.flatMap(({ playerIdList = [] }) => playerIdList).length).toBeGreaterThan(5);

  // All five, the pause, and the next round.
  game.clock.advance(115 * SECOND);
  // The new round clears `failed`, so bob's answer is taken again.
  expect([info(bob), say(bob, 1)]).toMatchObject([{ round: 2, question: 1, selfInfo: { failed: 0 } }, {}]);
  game.clock.advance(120 * SECOND);
  expect(info(ann).status).toBe(5);
  const players = bob.ask('cross.crossQuizContestHandler.getPlayerTopList', { startPos: 0, endPos: 9 });
  // `endPos` counts as well, so 0 to 9 are ten entries.
  expect([players.list!.length, players.list![0]!.score! > 3]).toEqual([10, true]);
  // Guilds of residents score, too.
  expect(bob.ask('cross.crossQuizContestHandler.getGuildTopList', {}).list!.length).toBeGreaterThan(1);
});
