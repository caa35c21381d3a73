import { game } from '#engine/game';
import { LevelBattle } from '#features/stages/main-line/driver/level-battle';
import type { Play } from './bench';

export const battle = () => game.scene.getComponentsInChildren(LevelBattle)[0]!;

/** A piece that has dropped holds the fight until it is decided on. */
export const isDeciding = (play: Play) => play.views().includes('equipPop');

/** Wears what has dropped. */
export async function wear(play: Play): Promise<void> {
  await play.run(0.5);
  await play.tap('equipPop/装备', 0.3);
  if (play.find('confirmwindow')) await play.tap('confirmwindow/继续', 0.3);
}

/** After a defeat; the first of them also brings an offer, which stays for a moment whatever the player taps. */
export async function closeAdvice(play: Play): Promise<void> {
  if (play.views().includes('activityFirstCharge')) {
    await play.run(2.5);
    await play.tap('activityFirstCharge/back');
  }
  if (play.views().includes('battleFail')) await play.tap('battleFail/close');
}
