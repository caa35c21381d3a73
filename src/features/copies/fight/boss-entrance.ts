import { BossEvent } from '#battle/effects/clip-relays';
import { destroyAfter, mirror, placeUnder } from '#battle/effects/placing';
import type { CObject } from '#battle/units/c-object';
import { AnimationName, StatusType } from '#battle/units/unit-kinds';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { loadUItBossStartEffect } from '#state/utils';
import type { CopyHelper } from './copy-fight';

/** Seconds in which the camera goes to the boss, and for which the players are warned. */
const LOOK = 1;
const WARNING = 1;
/** Seconds for which its effect lasts on. */
const FADES = 3;
/** Where it comes in, seen from the hero. */
const AHEAD = 7;

/** How a boss comes in, with all others standing still. One without an effect of its own fights at once. */
export class BossEntrance {
  constructor(readonly fight: CopyHelper) {}

  async bossStart(boss: CObject): Promise<void> {
    const { ff } = this.fight;
    ff._pause = true;
    ff.autoCamera = true;
    ff.main?.idle();
    const effect = await loadUItBossStartEffect(boss.mid);
    if (!this.fight.valid || !boss.node.valid) effect?.destroy();
    else if (effect) this.#stage(boss, effect);
    else this.#goOn();
  }

  #stage(boss: CObject, effect: Node): void {
    const { ff } = this.fight;
    boss.node.active = false;
    boss.node.x = (ff.front?.node.x ?? 0) + AHEAD;
    placeUnder(ff.sprineNode, effect);
    mirror(effect);
    effect.position = boss.node.position;
    effect.active = false;
    const marks = effect.getComponent(BossEvent);
    const appear = () => {
      if (boss.node.valid) boss.node.active = true;
    };
    if (marks) {
      marks.onStageEventHandler = appear;
      marks.onStageEndEventHandler = () => {
        appear();
        destroyAfter(effect, FADES);
      };
    }
    tween(ff.mapCamera.node)
      .to(LOOK, { x: boss.node.x })
      .call(() => {
        effect.active = true;
        if (!marks) appear();
        this.#roar(boss);
      })
      .start();
  }

  #roar(boss: CObject): void {
    if (!boss.node.valid) {
      this.#goOn();
      return;
    }
    boss.setLR(false);
    boss.node.once('onAnimationFinished', () => {
      boss.__playAnimation(AnimationName.Idle);
      boss.currentState = StatusType.idle;
      const { startFight1 } = this.fight.copyFightView;
      startFight1.active = true;
      this.fight.scheduleOnce(() => {
        startFight1.active = false;
        this.#goOn();
      }, WARNING);
    });
    boss.__playAnimation(AnimationName.Start);
  }

  #goOn(): void {
    const { ff } = this.fight;
    ff.pause = false;
    ff.autoCamera = false;
  }
}
