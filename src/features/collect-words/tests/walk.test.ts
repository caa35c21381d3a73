/*
 * Plays the word trades through the screen and by direct requests, and compares the server's
 * records and items with what each step should leave. The first test trades by tapping, once with
 * a fault planned for the answer. The second sends requests as another player, then turns off a
 * reminder and lets the activity end under an open window. Items are put in on the server's side,
 * so a reload has to follow before the screen can show them.
 */
import { expect, test } from 'vitest';
import { ActivityEveryDaySVItem5 } from '#features/collect-words/activity-every-day-sv-item5';
import type { WordsRecord } from '#features/collect-words/trades';
import { Friend } from '#server/testing/friend';
import { hasActivityDot } from '#state/activities';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { openLaterTab } from '#tests/play/day-panel';

const WORDS = 3_200_001;
const [FLOWER, GOOD, ROUND, MOON] = [112_011, 112_012, 112_013, 112_014];
const [FLOWER_MOON, ROUND_MOON, FLOWER_GOOD] = [32_002, 32_003, 32_004];
const OPTION = 'connector.gActivityHandler.onActivityOption';

const recordOf = (play: Play) => play.player.activities[WORDS]!.record as WordsRecord;

async function openWords(play: Play): Promise<void> {
  await play.reload();
  await play.run(0.5);
  await openLaterTab(play, '集字有礼');
}

test('words are traded once for each set of characters, also when the answer is lost', async () => {
  const play = await startPlay();
  Object.assign(play.player.items, { [FLOWER]: 1, [ROUND]: 3, [MOON]: 4 });
  // The player may own some from the start, so the check below counts from here.
  const tickets = play.player.items[ItemIdStatic.ItemIdExtractPet] ?? 0;
  await openWords(play);
  await play.tap('collect_characters/今日不再提示');
  await play.tap('collect_characters/确定');
  await play.run(0.5);
  const tradeButton = (word: string) =>
    play
      .find('activity_exchange_gifts')!
      .getComponentsInChildren(ActivityEveryDaySVItem5)
      .find(({ titleTxt }) => titleTxt.text === word)!.tradeBtn;

  await play.tap(tradeButton('月圆'));
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(recordOf(play).rewardGets).toEqual({ [ROUND_MOON]: 1 });

  play.server.faults.plan(OPTION, 'cut');
  await play.tap(tradeButton('花月'));
  await play.run(5);
  // The second trade stands at 1 although its answer was cut: it was made, and not made twice. Of
  // four 月 each trade took one, which leaves 2, and the only 花 is spent.
  expect(recordOf(play).rewardGets).toEqual({ [ROUND_MOON]: 1, [FLOWER_MOON]: 1 });
  expect(play.player.items).toMatchObject({
    [FLOWER]: 0,
    [MOON]: 2,
    [ItemIdStatic.ItemIdExtractPet]: tickets + 3,
  });
  // What the client holds must match the server's record after the lost answer, too.
  expect(playerData.actAlchemyData[WORDS]).toEqual(recordOf(play));
  expectAgreement(play);
});

test('too few characters, a limit reached and unknown trades are refused; reminders can be turned off', async () => {
  const play = await startPlay();
  Object.assign(play.player.items, { [FLOWER]: 4, [GOOD]: 4 });
  await play.reload();
  const bob = new Friend(play, 'bob');
  // A reply without an `errorCode` counts as success, so 0 stands for it.
  const ask = (friend: Friend, request: object) =>
    friend.ask(OPTION, { actId: WORDS, requestContent: JSON.stringify(request) }).errorCode ?? 0;
  const trade = (id: number) => ask(bob, { opt: 1, id }) === 0;
  // Bob has no characters yet, so this must fail without using up one of the three trades counted
  // below.
  expect(trade(FLOWER_GOOD)).toBe(false);
  Object.assign(bob.player.items, { [FLOWER]: 4, [GOOD]: 4 });
  // `map` asks in order. Three trades reach the limit of 花好, so the fourth fails although a 花 and
  // a 好 are left. 月圆 fails for lack of characters, and 1 is no trade at all.
  expect([FLOWER_GOOD, FLOWER_GOOD, FLOWER_GOOD, FLOWER_GOOD, ROUND_MOON, 1].map(trade)).toEqual([
    ...[true, true, true, false, false, false],
  ]);
  expect(bob.player.items).toMatchObject({ [FLOWER]: 1, [GOOD]: 1 });

  const isRed = () => hasActivityDot(playerData.activityData.activityMap.get(WORDS)!);
  // With only 花 and 好 in the bag, 花好 is the one word that can be made. Turning off its reminder
  // must therefore clear the whole red point.
  expect(isRed()).toBe(true);
  await openWords(play);
  await play.tap('collect_characters/确定');
  await play.run(0.5);
  const words = play.find('activity_exchange_gifts')!.getComponentsInChildren(ActivityEveryDaySVItem5);
  await play.tap(words.find(({ titleTxt }) => titleTxt.text === '花好')!.remindToggle);
  await play.run(0.5);
  expect(recordOf(play).noRemind).toEqual([FLOWER_GOOD]);
  expect(isRed()).toBe(false);

  // The activity ends under the window that tells of the characters.
  await openWords(play);
  // The window comes back because it was closed before without ticking the toggle for today.
  expect(play.views()).toContain('collect_characters');
  // The clock counts in thousandths of the unit that `closeTime` and `server.now` use.
  play.clock.advance((playerData.activityData.activityMap.get(WORDS)!.closeTime - play.server.now) * 1000);
  await play.run(5);
  expect(play.views()).not.toContain('collect_characters');
});
