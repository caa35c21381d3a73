/*
 * Plays the page by taps on the bench and compares what playerData.actThousand holds with the
 * record of the play's server. openPage prepares the player by writing his progress on the
 * server's side and reloading, so no fights are needed. The tests then claim milestones, draw from
 * the wheel until a round is used up, and take or buy gifts, with expectRecord checking both sides
 * along the way.
 */
import { expect, test, vi } from 'vitest';
import type { ThousandRecord } from '#features/thousand-draws/rows';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const THOUSAND = 300_001;
const TICKET = 112_015;
const VIEW = 'activityThousandView';
const OPTION = 'connector.gActivityHandler.onActivityOption';

const recordOf = ({ player }: Play) => player.activities[THOUSAND]!.record as ThousandRecord;

/** What the client knows is what the server has. */
function expectRecord(play: Play): void {
  // The client keeps the draw fields flat while the record nests them under lotteryData, so they
  // are regrouped before the comparison.
  const { rewardrecord, round, cycle, count, rewards } = playerData.actThousand;
  expect({ rewardrecord, lotteryData: { round, cycle, count, rewards } }).toEqual(recordOf(play));
  expectAgreement(play);
}

/** The player fights on stage 17: one milestone is passed, and three stage rewards are earned. */
async function openPage(): Promise<Play> {
  const play = await startPlay();
  const { info } = play.player;
  Object.assign(info, { stageId: 10_017 });
  // With stage 17 being fought, 16 is the last one passed. Both values reach the client through
  // the reload below.
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_016 };
  await play.reload();
  await play.run(0.5);
  await play.tap('闯关千抽', 1);
  return play;
}

test('a milestone is claimed once, though the answer is lost, and none before its time', async () => {
  const play = await openPage();
  // The server carries out the claim but its answer is cut off, so the client learns of it only
  // when it logs in again.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap(`${VIEW}/领取`);
  await play.until(() => playerData.actThousand.rewardrecord.includes(1), 'the new login tells of it', 60);
  expectRecord(play);
  const claim = (index: number) => playerData.actThousand.getThousandGift(THOUSAND, index, undefined, 1);
  // Index 1 is claimed already and index 2 is not reached yet. Both calls end in undefined, and
  // the server's list stays at [1].
  expect(await play.wait(claim(1))).toBeUndefined();
  expect(await play.wait(claim(2))).toBeUndefined();
  expect(recordOf(play).rewardrecord).toEqual([1]);
  // The null stands where a reward is missing; the tickets after it must still get into the bag.
  const reward = [null, { itemId: TICKET, amount: 5, newAmount: 5 }];
  vi.spyOn(gameApi.activityApi, 'requestActivityOption').mockResolvedValue({ reward });
  await play.wait(claim(2));
  expect(playerData.bag.getAmount(TICKET), 'a list with a gap').toBe(5);
});

test('stages earn tickets, and each prize of the wheel comes once before the next round', async () => {
  const play = await openPage();
  await play.tap(`${VIEW}/幸运转盘`, 0.5);
  await play.tap(`${VIEW}/抽奖`);
  // No stage reward has been claimed so far, so there is no ticket and the draw is refused with a
  // notice.
  expect(play.find('抽奖券不足')).toBeDefined();
  // Each claim brings one ticket, three in all. The reward view has to be closed before the next
  // claim can be tapped.
  for (let i = 0; i < 3; i++) {
    await play.tap(`${VIEW}/领取`, 0.5);
    await play.tap('rewardView/确定', 0.5);
  }
  expect(play.text(VIEW)).toContain('再闯4关可领抽奖券');
  expect(playerData.bag.getAmount(TICKET)).toBe(3);
  // More than there are.
  expect(await play.wait(playerData.actThousand.requestActivityOption(1))).toBeNull();

  // With 0 to 5 marked as won, only 6 and 7 are left. Two draws take them, and the second one ends
  // round 1.
  recordOf(play).lotteryData = { ...recordOf(play).lotteryData, rewards: [0, 1, 2, 3, 4, 5] };
  // The change was made on the server alone, so the client has to fetch it before it draws.
  await play.wait(playerData.actThousand.requestThousandInfo());
  const stops: number[] = [];
  overallEventTarget.on('ThousandTurnIndex', place => stops.push(place));
  for (const round of [1, 2]) {
    await play.tap(`${VIEW}/抽奖`);
    await play.until(() => play.views().includes('won_cards'), 'the light comes to rest');
    await play.run(0.5);
    await play.tap('won_cards/确定', 0.5);
    expect(play.text(VIEW)).toContain(`第${round}轮`);
    expectRecord(play);
  }
  // Either of the two may come first, hence the sorting.
  expect(stops.toSorted(), 'the light stops at what was won').toEqual([6, 7]);
  expect(recordOf(play).lotteryData).toEqual({ round: 2, cycle: 1, count: 3, rewards: [] });
  expect(playerData.bag.getAmount(TICKET)).toBe(1);
});

test('gifts are sold by the shop, and say what is left', async () => {
  const play = await openPage();
  await play.tap(`${VIEW}/超值礼包`, 0.5);
  await play.tap(`${VIEW}/免费`, 0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(play.find(`${VIEW}/免费`)).toBeUndefined();
  await play.tap(`${VIEW}/￥6`);
  await play.until(() => playerData.actThousand.getBuyNum(15_002) === 1, 'it is bought');
  await play.run(0.5);
  expect(play.text(VIEW)).toContain('活动限购：1/3');
  expectRecord(play);
  // Of those from yesterday only what is limited for the whole activity still counts.
  const { actThousand } = playerData;
  // Both purchases are a day old: 15001 counts as 0 again, while 15002 stays at 1.
  const ofYesterday = { 15001: getSecond() - DAY, 15002: getSecond() - DAY };
  Object.assign(actThousand, { buyrecord: { 15001: 1, 15002: 1 }, buyTimeRecord: ofYesterday });
  expect([15_001, 15_002].map(id => actThousand.getBuyNum(id))).toEqual([0, 1]);
});
