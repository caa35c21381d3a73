/*
 * Shows a drill or a bomb striking the mine. Both borrow the same sprite, so one has to end before
 * the next begins, and each promise resolves when its tool has vanished. What the blow does to the
 * cells is left to the caller, who hears of the drill's height on the way and of the bomb's end.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { setItemIcon } from '#ui/widgets/item-icon';
import { BombId, DrillId } from './items';

/** Seconds in which the drill goes down, a bomb burns, and its light fades. */
const DRILLING = 0.6;
const BURNING = 0.45;
const FADING = 0.35;

/** How the great tools come and strike. */
export class ToolStrike extends Component {
  tool = ref(Sprite);
  flash = ref(Node);

  #bring(item: number, { x, y }: Vec2, angle: number): Node {
    const { node } = this.tool;
    // The last tool leaves its own picture, angle and size behind, a bomb even a swollen one, so
    // all of them are set anew.
    setItemIcon(this.tool, item);
    Object.assign(node, { active: true, angle });
    node.setScale(1);
    node.setPosition(x, y);
    return node;
  }

  /** From above through a whole column; `passes` hears the height at which it is. */
  playDrillAni(from: Vec2, to: Vec2, passes: (y: number) => void): Promise<void> {
    const node = this.#bring(DrillId, from, -90);
    return new Promise(done => {
      tween(node)
        .during(DRILLING, share => {
          // The height falls evenly while the drill shakes up to 5 to either side, some 14 times
          // on its way, as 90 radians are about 14 turns.
          node.setPosition(from.x + 5 * Math.sin(share * 90), from.y + (to.y - from.y) * share);
          passes(node.y);
        })
        .call(() => {
          node.active = false;
          done();
        })
        .start();
    });
  }

  playBombAni(at: Vec2): Promise<void> {
    const node = this.#bring(BombId, at, 0);
    return new Promise(done => {
      // It swells by about a third and trembles by up to 0.12 on top: halfway the size is near
      // 1.28.
      tween(node)
        .during(BURNING, share => node.setScale(1 + 0.35 * share + 0.12 * Math.sin(share * 40)))
        .call(() => {
          node.active = false;
          // Nobody waits for the flash: the promise resolves as it starts, so cells can break
          // under the light.
          this.#light(at);
          done();
        })
        .start();
    });
  }

  #light({ x, y }: Vec2): void {
    const { flash } = this;
    flash.active = true;
    flash.setPosition(x, y);
    tween(flash)
      .during(FADING, share => {
        // From half size to 1.2 while it fades from 255 to 0.
        flash.setScale(0.5 + 0.7 * share);
        flash.opacity = 255 * (1 - share);
      })
      .call(() => {
        flash.active = false;
      })
      .start();
  }
}
