/*
 * Tests the ladder of solo bosses from both ends. The first test plays it on the screen, where a
 * win is counted by the client as well as by the server and both have to agree, even if the answer
 * is lost. The second asks the server directly, as a friend without a screen, for wins and sweeps
 * that it has to refuse.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { Friend } from '#server/testing/friend';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';

const FIGHT_END = 'connector.copyHandler.soloBossFightEnd';
const SWEEP = 'connector.copyHandler.soloBossSweep';

/** On the second day of the area, by the button of the home screen. */
async function openLadder(): Promise<Play> {
  const play = await startPlay();
  // `DAY` is in seconds, the clock takes milliseconds.
  play.clock.advance(DAY * 1000);
  for (const id of [Functions.WILD_BOSSES, Functions.SOLO_BOSSES]) play.unlock(id);
  play.player.guides[17] = 4;
  play.player.info.level = 60;
  await play.reload();
  // The button may be tucked away behind the one for more.
  if (!play.find('wildBossBtn')) await play.tap('rightNode/更多', 0.5);
  await play.tap('wildBossBtn', 1);
  await play.until(() => play.text('hub').includes('一层'), 'the ladder shows');
  return play;
}

async function win(play: Play): Promise<void> {
  await play.tap('hub/挑战', 1);
  const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];
  const field = () => fight()!.getComponent(FF)!;
  // The boss can be struck only once it is on the field and the fight is no longer paused.
  await play.until(() => !!fight() && field().B.length > 0 && !field().pause, 'the boss fights', 40);
  const [boss] = field().B;
  // Far more damage than any boss of the ladder has health.
  boss!.dedHp(1e12);
  await play.until(() => !fight(), 'the fight is over', 60);
}

test('the first boss falls twice a day, though an answer is lost, and the next one waits', async () => {
  const play = await openLadder();
  expect(play.text('hub')).toContain('请完成第一层');
  await win(play);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  // More than one reward window may follow, so they are closed until none is left.
  while (play.find('rewardView')) await play.tap('rewardView/确定', 0.5);
  expect(play.player.solo).toMatchObject({ highest: 1, used: { 1: 1 } });
  expect([playerData.soloBossMax, playerData.soloBossUseTimes]).toEqual([1, { 1: 1 }]);
  expectAgreement(play);

  // The server counts this win, but the client gets no answer and doesn't count it itself; the
  // number comes with the next connection.
  play.server.faults.plan(FIGHT_END, 'cut');
  await win(play);
  await play.until(() => playerData.soloBossUseTimes[1] === 2, 'the win counts all the same', 40);
  expect(play.player.solo?.used).toEqual({ 1: 2 });
  expectAgreement(play);
  // Boss 1 is done for today, and as the highest beaten it opens boss 2, which asks for level 34.
  await play.until(() => play.text('hub').includes('二层'), 'the next one is open');
  play.clock.advance(DAY * 1000);
  await play.run(1);
  // The new day empties the wins of the day through `onDailyClear`.
  expect(playerData.soloBossUseTimes).toEqual({});
});

test('the server believes no fight that cannot have been', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob', 20);
  const wins = (id: number) => bob.ask(FIGHT_END, { id }).errorCode === undefined;
  expect(wins(1)).toBe(false);
  unlock(bob.player, Functions.SOLO_BOSSES);
  // As he is now, he can't have beaten anybody.
  expect(wins(1)).toBe(false);
  bob.player.info.level = 60;
  // Boss 2 can't come before boss 1, and there is no boss 0. The second win over boss 1 follows at
  // once and is refused, though one of its two tries is left.
  expect([wins(2), wins(0), wins(1), wins(1)]).toEqual([false, false, true, false]);
  // The sweep is still closed at 19 and opens at 20.
  bob.player.solo!.highest = 19;
  expect(bob.ask(SWEEP, {}).errorCode).toBeDefined();
  bob.player.solo!.highest = 20;
  // A sweep uses up what is left: boss 1 goes from one win to 2, boss 20 from none to 2. Nothing
  // remains for the next one.
  expect(JSON.parse(bob.ask(SWEEP, {}).useTimes!)).toMatchObject({ 1: 2, 20: 2 });
  expect(bob.ask(SWEEP, {}).errorCode).toBeDefined();
});
