/*
 * Checks the wishing well from both ends. The first test plays through the page against a server,
 * from the choices through draws and claims to the refusals, and compares the client's record with
 * the server's on the way. The others skip the page and send requests straight to a server in the
 * same process, to check which tiers a level empties and how often each prize comes. The steps of
 * the first test build on each other, so their order and the counts of sticks matter.
 */
import { expect, test, vi } from 'vitest';
import type { WellRecord } from '#features/wishing-well/rows';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectFairDraws, oddsIn } from '#tests/fair-draws';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { PropTxtItem } from '#ui/widgets/prop-txt-item';

const WELL = 4_300_001;
const [STICK, GREAT] = [112_010, 11_805];
const FEAST = 'activity_list_4100001';
const PAGE = 'activityWishingWellView';

function prepare({ info, items }: Player, sticks: number): void {
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
  items[STICK] = sticks;
}

test('the well: choices first, then draws, also with a lost answer, and the reward for them', async () => {
  const play = await startPlay();
  prepare(play.player, 12);
  const enter = async () => {
    await play.reload();
    if (!play.find(FEAST)) await play.tap('activityList/更多', 0.5);
    await play.tap(FEAST, 1);
    await play.tap('aggActivityView/许愿池', 1);
  };
  await enter();
  // A function, so that each expectation sees the record that the server holds at that moment.
  const record = () => play.player.activities[WELL]!.record as WellRecord;
  const expectRecord = () => {
    expect(playerData.actAlchemyData[WELL]).toEqual(record());
    expectAgreement(play);
  };

  // Without a great reward this tap opens the choice instead of drawing. The second one, after the
  // choice, gets only as far as the tip about the level.
  await play.tap(`${PAGE}/许愿1次`);
  await play.run(0.5);
  await play.tap('activity_select_props/choice_cell');
  await play.tap('activity_select_props/确定');
  await play.run(0.5);
  expect(record().select).toBeGreaterThan(0);
  await play.tap(`${PAGE}/许愿1次`);
  expect(play.find('请选择许愿签数量')).toBeDefined();
  await play.tap(`${PAGE}/x1 共剩余330份`);

  // The answer is lost, but the server has carried out the draw. Of 12 sticks 2 must remain, which
  // shows that the ten were paid exactly once.
  play.server.faults.plan('connector.gActivityHandler.onActivityOption', 'cut');
  await play.tap(`${PAGE}/许愿10次`);
  await play.until(() => playerData.bag.getAmount(STICK) === 2, 'the new login tells of the draw', 60);
  await play.run(10);
  expect(record()).toMatchObject({ consume: 10, lvTimes: { 1: 10 } });
  expect(play.text(PAGE)).toContain('x1 共剩余320份');
  expectRecord();

  await play.tap(`${PAGE}/progress_item`);
  await play.until(() => play.views().includes('rewardView'), 'the reward shows');
  await play.tap('rewardView/确定', 0.5);
  expect(record().consumeGet).toEqual([1]);
  expectRecord();

  // With luck the great reward comes as well, and is celebrated first.
  const luck = vi.spyOn(Random.prototype, 'hits').mockReturnValue(true);
  await play.tap(`${PAGE}/许愿1次`, 0.5);
  // Restored right after the one draw, so that later draws are left to chance again.
  luck.mockRestore();
  await play.tap('activityWishingWellGreatRewardView', 0.5);
  // Two entries: the prize from the well and the great reward.
  expect(play.find('rewardView')!.getComponentsInChildren(PropTxtItem)).toHaveLength(2);
  await play.tap('rewardView/确定', 0.5);
  expectRecord();

  // Without enough for ten nothing is sent.
  await play.tap(`${PAGE}/许愿10次`);
  await play.run(0.5);
  // Ten and one draws have spent 11 of the 12 sticks. The single one left cannot pay for ten, so
  // the count stays at 11.
  expect([record().consume, play.views().at(-1)]).toEqual([11, expect.stringContaining('Access_methods')]);

  // Nor do five copies make ten wishes, and the player hears why.
  play.player.items[STICK] = 10;
  // Marks all copies as drawn, then gives five of one prize back, so that exactly five remain.
  // Entering again brings the changed record to the client.
  for (const { id, index, copies } of prizes) record().poolGet[id]![index] = copies;
  record().poolGet[1]![0]! -= 5;
  await enter();
  await play.tap(`${PAGE}/许愿10次`, 0.5);
  expect(play.find('许愿池中剩余份数不足')).toBeDefined();
  expect(play.player.items[STICK]).toBe(10);
});

/** Somebody who has chosen his great reward. */
function startServer() {
  const friend = new Friend(startServerInProcess({ seed: 7 }), 'ann');
  // So many sticks that no draw in these tests fails for want of them.
  prepare(friend.player, 1_000_000);
  const ask = (request: object) => {
    const { errorCode, responseContent } = friend.ask('connector.gActivityHandler.onActivityOption', {
      actId: WELL,
      requestContent: JSON.stringify(request),
    });
    return errorCode ? undefined : JSON.parse(responseContent!);
  };
  const draw = (num: number, amount = 1) => ask({ opt: 1, num, amount });
  expect(draw(3), 'before the choice').toBeUndefined();
  ask({ opt: 2, num: 1 });
  // This is the server's own record, not a copy, so a test can put the well back by writing to it.
  return { draw, record: friend.player.activities[WELL]!.record as WellRecord };
}

/**
 * The first test uses this too, which works because its body runs only after the whole module has
 * loaded.
 */
const prizes = tables.activityGenericWishPoolRef!;

test('a level draws from its tiers alone until they are empty', () => {
  const { draw, record } = startServer();
  // Neither a draw of seven nor a level 4 is accepted.
  expect([draw(3, 7), draw(4)]).toEqual([undefined, undefined]);
  for (let i = 0; i < 3; i++) expect(draw(3, 10)).toBeDefined();
  const copies = prizes.filter(({ id }) => id === 1).map(row => row.copies);
  // Thirty draws have taken every copy of tier 1 and none of tier 2, whatever the order in which
  // they came.
  expect([record.poolGet[1], record.poolGet[2]]).toEqual([copies, [0, 0, 0, 0, 0]]);
  expect(draw(3), 'the well is empty').toBeUndefined();
});

test.each(tables.activityGenericWishLevelRef!)(
  'level $id brings prizes by the copies that are left, and the great reward as often as told',
  ({ id: level, pool, cost: [, cost] }) => {
    const { draw, record } = startServer();
    const full = structuredClone(record.poolGet);
    const drawFromFull = (): { itemId: number; amount: number }[] => {
      // Each draw starts from a fresh clone of the full well. Otherwise the copies would dwindle
      // and the odds shift from draw to draw.
      record.poolGet = structuredClone(full);
      return draw(level).reward;
    };
    const inPool = prizes.filter(({ id }) => pool.includes(id));
    const all = inPool.reduce((sum, { copies }) => sum + copies, 0);
    // A prize with 5 of 50 copies has odds of 10 percent.
    expectFairDraws({
      odds: Object.fromEntries(inPool.map(({ item, copies }) => [String(item), (100 * copies) / all])),
      // The first entry is the prize from the well, so a great reward that comes along does not
      // disturb the count.
      draw: () => drawFromFull().map(({ itemId, amount }) => `${itemId},${amount}`)[0]!,
    });
    const { text } = tables.HelpTipsRef.find(
      ({ refId }) => refId === tables.activityGenericWishRef![0]!.helpId,
    )!;
    // The expected odds come from the help text that players read, found by the price of the
    // level, so text and draws are held to each other.
    const great = oddsIn(text)[`许愿签x${cost}`]!;
    expectFairDraws({
      odds: { great, none: 100 - great },
      draw: () => (drawFromFull().some(({ itemId }) => itemId === GREAT) ? 'great' : 'none'),
      draws: 5000,
    });
  },
);
