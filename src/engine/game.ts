import { contacts } from './field/contacts';
import { life } from './life';
import { tellArrived } from './loads';
import { tweens } from './motion/tween';
import { Scene } from './scene';
import { scheduler } from './scheduler';
import { arrangement } from './ui/arrange';

/** A frame that took longer counts as this long, so that nothing leaps after a pause. Seconds. */
const LONGEST_FRAME = 0.1;

/**
 * The frame loop and the one scene. The owner of the clock calls `step`; the order of the steps is fixed, and what
 * the game sees as "next frame" rests on it.
 */
class Game {
  scene = new Scene('empty');
  /** Frames since the program began. */
  frame = 0;
  /** Seconds of frames since the program began. */
  time = 0;
  /** The last frame of which what happens comes from a tap: that of the tap itself, or in which a view opens by it. */
  lastTap = -1;
  /** Whether an answer to the program is still to come, or one to what a tap of that frame has asked. Set by who asks. */
  awaitsAnswer = (_tapFrame?: number): boolean => false;

  step(seconds: number): void {
    const dt = Math.min(Math.max(seconds, 0), LONGEST_FRAME);
    this.frame++;
    this.time += dt;
    tellArrived();
    tweens.beginFrame();
    scheduler.step(dt);
    tweens.step(dt);
    life.start();
    life.update(dt);
    life.animate(dt);
    contacts.step();
    life.lateUpdate(dt);
    arrangement.step();
    life.bury();
  }

  /** Ends every node, timer and tween of the running scene, then starts an empty one. */
  loadScene(name: string): Scene {
    this.scene.destroy();
    life.bury();
    scheduler.clear();
    tweens.clear();
    this.scene = new Scene(name);
    return this.scene;
  }
}

export const game = new Game();
