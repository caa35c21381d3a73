import { AnimationName } from '#battle/units/unit-kinds';
import { stopTweens, tween } from '#engine/motion/tween';
import type { FightDriver } from './fight-driver';

/** Where the hero comes in. */
export const ENTRANCE = -6;

/** Seconds in which he walks to his place, and rests there, at the usual speed of fights. */
const WALK = 1;
const REST = 0.2;

/** The hero's ways by script: nobody fights meanwhile. */
export class HeroWalk {
  constructor(readonly driver: FightDriver) {}

  /** From the edge of the field to his place. */
  walkIn(done: () => void): void {
    const { ff } = this.driver;
    const hero = ff.main;
    if (!hero) return;
    ff.autoCamera = true;
    ff.setMainPosition(ENTRANCE, 0, 0);
    // The camera waits where he is going.
    ff.reset();
    hero.setLR(true);
    this.walkTo(0, () => {
      hero._canAnimation = false;
      ff.autoCamera = false;
      done();
    });
  }

  walkTo(x: number, done: () => void): void {
    const { main: hero, timeScale } = this.driver.ff;
    if (!hero) return;
    stopTweens(hero.node);
    hero._canAnimation = true;
    hero.__playAnimation(AnimationName.Run);
    tween(hero.node)
      .to(WALK / timeScale, { x })
      .call(() => hero.__playAnimation(AnimationName.Idle))
      .delay(REST / timeScale)
      .call(done)
      .start();
  }

  /** He stands and waits for what is to come. */
  rest(): void {
    const hero = this.driver.ff.main;
    if (!hero) return;
    stopTweens(hero.node);
    hero._canAnimation = true;
    hero.__playAnimation(AnimationName.Idle);
  }
}
