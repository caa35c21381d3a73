import { stopTweens, tween } from '#engine/motion/tween';
import type { ProgressBar } from '#engine/ui/progress-bar';
import type { Sprite } from '#engine/ui/sprite';
import { BuffType } from '../buffs/buff-type';
import type { CObject } from '../units/c-object';
import type { Life } from './unit-hud';

export function lifeOf(unit: CObject): Life {
  const whole = Math.max(1, unit.attr.fin_hp);
  const shields = unit.getAllBuffByType(BuffType.shield);
  const shield = shields.reduce((sum, { shieldValue }) => sum + shieldValue, 0);
  return { health: Math.max(0, unit.hp) / whole, shield: Math.min(1, shield / whole) };
}

/** Anything shorter would be a dot. */
const SHORTEST = 0.15;

export function showShield(bar: ProgressBar, shield: number): void {
  bar.node.active = shield > 0;
  bar.progress = Math.max(shield, SHORTEST);
}

/** What has just been lost stays for a moment, so that one sees how much it was. Blow upon blow does not hold it there. */
export function showHealth(bar: ProgressBar, lost: Sprite, health: number): void {
  const isShrinking = lost.fillAmount > bar.progress;
  bar.progress = health;
  stopTweens(lost);
  if (health >= lost.fillAmount) lost.fillAmount = health;
  else {
    const stay = isShrinking ? 0 : 0.25;
    tween(lost).delay(stay).to(0.3, { fillAmount: health }, 'quadOut').start();
  }
}
