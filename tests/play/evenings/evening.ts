import { expect } from 'vitest';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '../agreement';
import { type Play, startPlay } from '../bench';
import { battle, closeAdvice, isDeciding, wear } from '../fighting';
import { whatIsThere } from '../what-is-there';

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

/** Two hours by himself: no error, nothing left behind, and always what the server has. */
export async function spendEvening(level: number): Promise<void> {
  const play = await startPlay();
  play.player.items[ItemIdStatic.ItemIdBox] = 2000;
  play.player.info.level = level;
  await play.reload();
  await play.tap('自动开箱', 0.5);
  await play.tap('equip_auto/开始');
  const fight = battle();
  const halfHours = [];
  for (let i = 0; i < 4; i++) {
    await watch(play, 1800, 300);
    expectAgreement(play);
    halfHours.push(whatIsThere());
  }
  expect(play.player.info.stageId).toBeGreaterThan(10_010);
  expect(battle()).toBe(fight);
  // Fights come and go, so the counts swing; what stayed of each of some thousand blows would outgrow that.
  const [first, last] = [halfHours[0]!, halfHours[3]!];
  expect(last.nodes).toBeLessThan(first.nodes * 1.5);
  expect(last.timers).toBeLessThan(first.timers + 50);
  expect(last.tweens).toBeLessThan(first.tweens + 100);
  expect(last.listeners).toBeLessThan(first.listeners + 10);
}
