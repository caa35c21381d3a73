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
const [WISH, GET, CAN, MOON] = [112_011, 112_012, 112_013, 112_014];
const [WISH_MOON, GET_MOON, CAN_GET] = [32_002, 32_003, 32_004];
const OPTION = 'connector.gActivityHandler.onActivityOption';

const recordOf = (play: Play) => play.player.activities[WORDS]!.record as WordsRecord;

async function openWords(play: Play): Promise<void> {
  await play.reload();
  await play.run(0.5);
  await openLaterTab(play, '集字有礼');
}

test('words are traded once for each set of characters, also when the answer is lost', async () => {
  const play = await startPlay();
  Object.assign(play.player.items, { [WISH]: 1, [GET]: 3, [MOON]: 4 });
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

  await play.tap(tradeButton('得月'));
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(recordOf(play).rewardGets).toEqual({ [GET_MOON]: 1 });

  play.server.faults.plan(OPTION, 'cut');
  await play.tap(tradeButton('祝得月'));
  await play.run(5);
  expect(recordOf(play).rewardGets).toEqual({ [GET_MOON]: 1, [WISH_MOON]: 1 });
  expect(play.player.items).toMatchObject({
    [WISH]: 0,
    [MOON]: 2,
    [ItemIdStatic.ItemIdExtractPet]: tickets + 4,
  });
  expect(playerData.actAlchemyData[WORDS]).toEqual(recordOf(play));
  expectAgreement(play);
});

test('too few characters, a limit reached and unknown trades are refused; reminders can be turned off', async () => {
  const play = await startPlay();
  Object.assign(play.player.items, { [CAN]: 4, [GET]: 4 });
  await play.reload();
  const bob = new Friend(play, 'bob');
  const ask = (friend: Friend, request: object) =>
    friend.ask(OPTION, { actId: WORDS, requestContent: JSON.stringify(request) }).errorCode ?? 0;
  const trade = (id: number) => ask(bob, { opt: 1, id }) === 0;
  expect(trade(CAN_GET)).toBe(false);
  Object.assign(bob.player.items, { [CAN]: 4, [GET]: 4 });
  expect([CAN_GET, CAN_GET, CAN_GET, CAN_GET, GET_MOON, 1].map(trade)).toEqual([
    ...[true, true, true, false, false, false],
  ]);
  expect(bob.player.items).toMatchObject({ [CAN]: 1, [GET]: 1 });

  const isRed = () => hasActivityDot(playerData.activityData.activityMap.get(WORDS)!);
  expect(isRed()).toBe(true);
  await openWords(play);
  await play.tap('collect_characters/确定');
  await play.run(0.5);
  const words = play.find('activity_exchange_gifts')!.getComponentsInChildren(ActivityEveryDaySVItem5);
  await play.tap(words.find(({ titleTxt }) => titleTxt.text === '可得')!.remindToggle);
  await play.run(0.5);
  expect(recordOf(play).noRemind).toEqual([CAN_GET]);
  expect(isRed()).toBe(false);
});
