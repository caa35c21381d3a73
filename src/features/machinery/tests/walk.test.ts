/*
 * Plays the machinery page by taps and checks the server's record against what the client holds.
 * The first test takes a round from a refused start to its payout, with one answer cut on the way;
 * the second forces a failure that ends the round at its first node. Both change the player on the
 * server and reload before they open the page.
 */
import { expect, test, vi } from 'vitest';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import type { MachineRecord } from '#features/machinery/rows';
import { researchedIn } from '#features/machinery/rows';
import { expectRecord, OPTION, recordOf } from '#features/prize-draws/tests/day-page';
import { playerData } from '#state/player-data';
import { startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';

const MACHINE = 3_600_001;
const LICENCE = 112_030;
const TECHNOLOGY = 112_031;
const PAGE = 'machineViktorView';

test('a round is joined, researched to its end though an answer is lost, and pays once', async () => {
  const play = await startPlay();
  play.player.info.level = 20;
  ageArea(play.player, 40);
  await play.reload();
  await play.run(0.5);
  openAlone(MACHINE);
  await play.until(() => !!play.find(PAGE), 'the page opens');
  await play.run(0.5);
  const round = () => recordOf<MachineRecord>(play, MACHINE).roundInfo;

  await play.tap(`${PAGE}/开始研究`, 0.5);
  // The bag has no licence yet, so the tap starts nothing and the round stays unjoined.
  expect(round().baseRate).toBe(0);

  await play.give(LICENCE, 3);
  await play.tap(`${PAGE}/1倍`, 0.2);
  await play.tap(`${PAGE}/开始研究`, 1);
  expect(round().baseRate).toBe(2);
  // Multiplier 2 costs two licences: 3 - 2 = 1.
  expect(playerData.bag.getAmount(LICENCE)).toBe(1);

  play.server.faults.plan(OPTION, 'cut');
  // Kept as text, because the round may be changed in place and an object would then equal itself.
  const before = JSON.stringify(round());
  await play.tap(`${PAGE}/研究`, 0.5);
  expect(JSON.stringify(round())).not.toBe(before);
  await play.until(
    () => JSON.stringify(playerData.machineViktorData.machineInfo) === JSON.stringify(round()),
    'the new login tells of it',
    60,
  );
  await play.run(5);
  // A round that has ended has baseRate 0 again; the limit of 60 taps keeps a stuck round from
  // looping forever.
  for (let i = 0; i < 60 && round().baseRate > 0; i++) await play.tap(`${PAGE}/研究`, 0.3);
  expect(round().baseRate).toBe(0);
  const done = researchedIn(round());
  // A round ends in one of two ways: all 12 nodes are researched, or the durability is used up.
  expect(done === 12 || round().baseScore === 0).toBe(true);
  await play.run(1);
  if (done > 0) {
    expect(play.text('rewardView')).toMatch(/研究成功.*剩余耐久度|研究失败.*研究科技数/);
    expect(playerData.bag.getAmount(TECHNOLOGY)).toBeGreaterThan(0);
  }
  expectRecord(play, MACHINE);
});

test('a core that breaks at once leads back to the choice of a multiplier', async () => {
  const play = await startPlay();
  play.player.info.level = 20;
  play.player.items[LICENCE] = 1;
  ageArea(play.player, 40);
  await play.reload();
  await play.run(0.5);
  openAlone(MACHINE);
  await play.run(1);
  await play.tap(`${PAGE}/开始研究`, 1);
  // This is the server's own object, so the next line changes the round in play, and the
  // expectation further down reads the outcome from it.
  const { roundInfo } = recordOf<MachineRecord>(play, MACHINE);
  Object.assign(roundInfo, { baseScore: 1, special: 0 });
  // With special at 0 research can fail, and a draw of 99 makes it fail; a durability of 1 does
  // not outlast that.
  vi.spyOn(play.server.random, 'below').mockReturnValue(99);
  await play.tap(`${PAGE}/研究`, 1);
  expect([roundInfo.baseScore, researchedIn(roundInfo)]).toEqual([0, 0]);
  expect(play.find(`${PAGE}/开始研究`)).toBeDefined();
});
