/*
 * Plays the dice board through its buttons and compares three things: the record at the server,
 * the bag, and the piece on the screen. The piece lags behind the record while it moves, so
 * squares are compared only after a wait for it to rest. Lost and delayed answers are planned at
 * the server to see that no die is counted twice and that the piece still ends where the record
 * has it.
 */
import { expect, test } from 'vitest';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import { expectRecord, OPTION, recordOf } from '#features/prize-draws/tests/day-page';
import type { SkylineRecord } from '#features/skyline/rows';
import { SkyLineView } from '#features/skyline/sky-line-view';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';

const SKYLINE = 3_400_001;
const DIE = 112_008;
const CHOSEN_DIE = 112_009;
const PAGE = 'activity_skyline_view';

/**
 * Level, dice and the age of the area are set on the player first; the reload then lets the client
 * start from them. The board opens with the given number of dice and a single chosen one.
 */
async function startBoard(dice: number): Promise<Play> {
  const play = await startPlay();
  play.player.info.level = 20;
  Object.assign(play.player.items, { [DIE]: dice, [CHOSEN_DIE]: 1 });
  ageArea(play.player, 35);
  await play.reload();
  await play.run(0.5);
  openAlone(SKYLINE);
  await play.until(() => !!play.find(PAGE), 'the board opens');
  await play.run(0.5);
  return play;
}

const squareOf = () => playerData.minigameSkylineData.myPlayerPos;
/**
 * Both flags count: `jumpingState` belongs to the data, `_stop` to the view. The page has to be
 * open, or the lookup fails.
 */
const atRest = (play: Play) => {
  const { jumpingState } = playerData.minigameSkylineData;
  return !jumpingState && play.find(PAGE)!.getComponent(SkyLineView)!._stop;
};

/**
 * The reward window has to be gone before the next tap on the board.
 */
async function closeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'what was won shows');
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
}

test('dice move the piece, and a chosen one goes where the player wants', async () => {
  const play = await startBoard(3);
  const record = () => recordOf<SkylineRecord>(play, SKYLINE);
  await play.tap(`${PAGE}/前进`, 0.2);
  expect(playerData.bag.getAmount(DIE)).toBe(2);
  // The die leaves the bag with the answer to the roll, before the piece has arrived.
  await play.until(() => atRest(play), 'the piece arrives');
  expect(squareOf()).toBe(record().pos);
  const { mapItems } = play.find(PAGE)!.getComponent(SkyLineView)!;
  expect(mapItems[squareOf()]!.fudai.active, 'its coin lies under the piece').toBe(false);
  expect(record()).toMatchObject({ allForwardTime: 1, buildLv: expect.any(Number) });
  await closeReward(play);

  const from = record().pos;
  await play.tap(`${PAGE}/万能骰子`, 0.5);
  await play.tap('point_select/4', 0.5);
  await play.until(() => atRest(play), 'the piece arrives again');
  // The ring has 24 squares: from square 22, four steps would end on (22 + 4) % 24 = 2.
  expect(record().pos).toBe((from + 4) % 24);
  expect(squareOf()).toBe(record().pos);
  expect(playerData.bag.getAmount(CHOSEN_DIE)).toBe(0);
  await closeReward(play);

  await play.tap(`${PAGE}/任务`, 0.5);
  await play.tap('minigameBirdTask/领取', 0.5);
  await closeReward(play);
  expect(record().taskReward).toEqual({ 7: 1 });
  // The first roll left 2 of the 3 dice and the second took the chosen one, so the other 10 have
  // been won.
  expect(playerData.bag.getAmount(DIE)).toBe(12);
  expectRecord(play, SKYLINE);
});

test('of ten rolls the answer to the fifth is lost: the rest is settled, and bag and square agree', async () => {
  const play = await startBoard(100);
  const record = () => recordOf<SkylineRecord>(play, SKYLINE);
  // Runs again and again while the test waits. Once four rolls are counted, the next answer is
  // planned to be cut; the wait ends when the server has counted the fifth.
  const lose = () => {
    if (record().allForwardTime === 4) play.server.faults.plan(OPTION, 'cut');
    return record().allForwardTime >= 5;
  };
  // No time passes after the tap, so that the wait sees the rolls from the first one on.
  await play.tap(`${PAGE}/前进`, 0);
  await play.until(lose, 'five dice are rolled');
  await play.until(() => atRest(play) && play.views().includes('rewardView'), 'it is settled', 90);
  // Time for further rolls, if there were any: the count has to stay at 5, and 100 - 5 leaves 95
  // dice.
  await play.run(5);
  expect(record().allForwardTime).toBe(5);
  expect(playerData.bag.getAmount(DIE)).toBe(95);
  expect(squareOf()).toBe(record().pos);
  expectRecord(play, SKYLINE);
});

test('rolling by itself ends with the last die, and its button leads to new ones', async () => {
  const play = await startBoard(2);
  await play.tap(play.find(PAGE)!.getComponent(SkyLineView)!.tog_auto.node, 0.5);
  // The bag is empty before the last piece has arrived, and the piece may rest between two rolls,
  // so both are waited for.
  await play.until(() => atRest(play) && playerData.bag.getAmount(DIE) === 0, 'the dice are gone', 30);
  expect(play.text(PAGE)).not.toContain('自动前进中');
  await play.give(ItemIdStatic.ItemIdGold, 510);
  await play.tap(`${PAGE}/前进`, 0.5);
  await play.tap('commonAddItem/最大', 0.2);
  // At 500 for a die, 510 gold buys just one, even with the button for the most.
  expect(play.text('commonAddItem')).toContain('510/500');
  await play.tap('commonAddItem/最小', 0.2);
  await play.tap('commonAddItem/购买', 1);
  expect(playerData.bag.getAmount(DIE)).toBe(1);
  await play.tap(`${PAGE}/前进`, 0.5);
  // The bought die is rolled as well, which empties the bag again.
  await play.until(() => atRest(play) && playerData.bag.getAmount(DIE) === 0, 'it goes on', 30);

  // Opened anew, the board waits for the player.
  await play.tap('aggActivityContainerView/back', 0.5);
  await play.give(DIE, 5);
  openAlone(SKYLINE);
  await play.until(() => !!play.find(PAGE), 'the board opens');
  // Long enough for a roll to start by itself; all five dice have to be there still.
  await play.run(3);
  expect(playerData.bag.getAmount(DIE)).toBe(5);
  // Holds back the answer to the first roll, so that the chosen die is tried while that roll is
  // under way.
  play.server.faults.plan(OPTION, { delay: 5000 });
  await play.tap(`${PAGE}/前进`, 0.2);
  await play.tap(`${PAGE}/万能骰子`, 0.5);
  await play.tap('point_select/4', 0.5);
  expect(playerData.bag.getAmount(CHOSEN_DIE), 'one roll after the other').toBe(1);

  // Who leaves meanwhile and comes back finds the board, and then the piece where the roll has brought it.
  await play.tap('point_select/close', 0.5);
  await play.tap('aggActivityContainerView/back', 0.5);
  openAlone(SKYLINE);
  await play.until(() => !!play.find(PAGE), 'the board opens');
  // The held answer is still to come here, yet the page has to be built already. The longer run
  // below lets it arrive.
  await play.run(0.1);
  expect(play.find(PAGE)!.getComponent(SkyLineView)!.xscr).toBeTruthy();
  await play.run(5);
  expect(squareOf()).toBe(recordOf<SkylineRecord>(play, SKYLINE).pos);
});
