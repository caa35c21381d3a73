/*
 * Plays a whole quiz evening through the screens, against the play server and a clock that the
 * tests push forward. The first test answers right, then wrong, sits out the round, returns for
 * the next one and ends at the ranking. The second never opens the quiz and looks only at the
 * signs that call the player there. Steps build on each other: the time reached and the questions
 * already asked carry over from one to the next.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { GuildPreTips } from '#features/guild/grounds/pre-tips';
import { contestOf } from '#server/features/guild-quiz/contest';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';
import trueStatements from '../../../../server/features/guild-quiz/true-statements.json';
import { GuildAnswerMap } from '../arena/guild-answer-map';
import { GuildAnswerTopic } from '../guild-answer-topic';

const MINUTE = 60_000;

test('answer with the others: the right side is paid, the wrong one is out until the next round', async () => {
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  await play.tap('guild_view/公会答题', 1);
  expect(play.text('guildAnswerView')).toContain('今天19:05');
  viewManage.getTopView()!.close();

  // 19:00
  play.clock.advance(540 * MINUTE);
  await play.run(10);
  await play.tap(game.scene.getComponentInChildren(GuildPreTips)!.label, 1);
  expect(play.views()).toContain('guildAnswerView');

  // 19:05:15. Who is refused at first is there for the first question all the same.
  play.server.faults.plan('area.areaHandler.joinQuizContest', { refuse: 500 });
  play.clock.advance(5 * MINUTE);
  await play.run(2);
  expect(play.text('guildAnswerView/comCountdown')).toMatch(/新一轮答题即将开始 4\d秒/);
  expect(play.find('guildAnswerView/nodeRight'), 'there is nothing to answer yet').toBeUndefined();
  // Another 42 seconds use up nearly all of the countdown, and the run after it plays on into the
  // first question.
  play.clock.advance(0.7 * MINUTE);
  await play.run(4);
  const basic = () => playerData.guild.guildAnswerData!.basic!;
  expect([basic().question, play.text('guildAnswerView/txtTitle')]).toEqual([1, '题目1']);
  // A question row doesn't say whether it is right, so the test looks the id up in the server's
  // own list. It is read anew at each call, as the question changes.
  const isTrue = () => trueStatements.includes(basic().questionId!);
  await play.tap(isTrue() ? 'guildAnswerView/正确' : 'guildAnswerView/错误', 1);
  // Option 1 stands for right and 0 for wrong, which is what `Number` makes of the boolean.
  expect(basic().selfInfo!.option).toBe(Number(isTrue()));
  await play.until(() => play.views().includes('rewardView'), 'the answer is paid', 20);
  expectAgreement(play);

  await play.until(() => basic().question === 2, 'the next question comes');
  await play.run(1);
  expect(play.text('guildAnswerView/txtCorrect')).toBe('1/10');
  // Nothing here has closed the reward, so it must be gone by itself when the next question comes.
  expect(play.views()).not.toContain('rewardView');
  const stage = game.scene.getComponentInChildren(GuildAnswerMap)!;
  // The buttons are swapped against the first question: this answer is wrong on purpose.
  await play.tap(isTrue() ? 'guildAnswerView/错误' : 'guildAnswerView/正确', 10);
  expect(stage.ground.crowd.figures.length).toBeLessThanOrEqual(stage.maxDisplay + 1);
  await play.until(() => !!play.find('guildAnswerView/已淘汰！等待下一轮！'), 'he hears that he is out', 10);

  // Those who were out are back for the next round.
  const awaitQuestion = (round: number, question: number) => {
    const { startTime = 0 } = playerData.guild.getAnswerCurTimeInfo(round, question);
    // Server times are in seconds and the clock takes milliseconds. It stops two seconds early, so
    // that the change itself is played and not jumped over.
    play.clock.advance(1000 * (startTime - 2 - play.server.now));
  };
  // Counts are ordered by option: wrong at 0, right at 1, like the two labels below.
  const sides = () => playerData.guild.guildAnswerData!.optionPlayerCount.map(String);
  const { txtNumWrong, txtNumRight } = game.scene.getComponentInChildren(GuildAnswerTopic)!;
  // By the sums in `quizTimes`, the start of question 6 is the end of question 5, so this leads to
  // the close of a round of five.
  awaitQuestion(1, 6);
  await play.until(() => basic().round === 2, 'the next round is announced', 40);
  await play.run(1);
  // An announced round stands at question 0 until its first question begins.
  expect([basic().question, txtNumWrong.text, txtNumRight.text]).toEqual([0, ...sides()]);

  // The last answer counts at once.
  awaitQuestion(2, 5);
  // The clock has jumped over questions that he never answered. With the list emptied he can
  // answer this one, whatever they did to him.
  contestOf(play.server)!.out = [];
  await play.until(() => basic().question === 5, 'the last question comes', 40);
  // Taken before the tap, since the answer raises it and the check below needs the old value.
  const { score = 0 } = basic().selfInfo!;
  await play.tap(isTrue() ? 'guildAnswerView/正确' : 'guildAnswerView/错误', 1);
  await play.until(() => play.views().includes('guildAnswerRank'), 'it is over', 40);
  expect(play.text('guildAnswerView/txtCorrect')).toBe(`${score + 1}/10`);

  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/公会答题', 1);
  expect(play.text('guildAnswerView')).toContain('明天19:05');
});

test('who stays away is called until the quiz is over', async () => {
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  const calls: boolean[][] = [];
  // The steps add up: 546 minutes lead to 19:06, when the quiz is on, and 12 more to 19:18, when
  // it is over.
  for (const minutes of [0, 546, 12]) {
    play.clock.advance(minutes * MINUTE);
    await play.run(2);
    calls.push([hasDot(Functions.GUILD_QUIZ), !!play.find('guild_view/schedule_tips/公会答题')]);
  }
  expect(calls).toEqual([
    [false, false],
    [true, true],
    [false, false],
  ]);
});
