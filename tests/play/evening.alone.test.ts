import { expect, test } from 'vitest';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';
import { battle, closeAdvice, isDeciding, wear } from './fighting';
import { whatIsThere } from './what-is-there';

// Alone, as it takes longer than all others and so starts first.

/** Lets him fight by himself; between two bosses he rests for so many seconds. */
async function watch(play: Play, seconds: number, rest = 0): Promise<void> {
  const now = () => play.clock.device.steady() / 1000;
  const end = now() + seconds;
  let nextBoss = 0;
  while (now() < end) {
    await closeAdvice(play);
    if (isDeciding(play)) await wear(play);
    else if (now() >= nextBoss && play.find('挑战首领')) {
      nextBoss = now() + rest;
      await play.tap('挑战首领');
    }
    await play.run(0.5);
  }
}

test('an evening by himself: no error, nothing left behind, and always what the server has', async () => {
  const play = await startPlay();
  play.player.items[ItemIdStatic.ItemIdBox] = 2000;
  play.player.info.level = 45;
  await play.reload();
  await play.tap('自动开箱', 0.5);
  await play.tap('equip_auto/开始');
  const fight = battle();
  const hours = [];
  for (let hour = 0; hour < 4; hour++) {
    await watch(play, 3600, 600);
    expectAgreement(play);
    hours.push(whatIsThere());
  }
  expect(play.player.info.stageId).toBeGreaterThan(10_010);
  expect(battle()).toBe(fight);
  // Fights come and go, so the counts swing; what stayed of each of some thousand blows would outgrow that.
  const [first, last] = [hours[0]!, hours[3]!];
  expect(last.nodes).toBeLessThan(first.nodes * 1.5);
  expect(last.timers).toBeLessThan(first.timers + 50);
  expect(last.tweens).toBeLessThan(first.tweens + 100);
  expect(last.listeners).toBeLessThan(first.listeners + 10);
}, 600_000);
