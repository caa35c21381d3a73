import { Component } from '#engine/component';
import type { Camera } from '#engine/field/camera';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';

const SECONDS = 0.5;
/** Wide enough to uncover any screen. */
const OPEN = 2500;
/** The hole closes over the middle of a figure, whose place is at its feet. */
const RAISE = 100;

/** Changes one scene for another behind a cover whose hole closes and opens again. */
export class CatScene extends Component {
  /** The hole. */
  maskNode = ref(Node);
  /** The cover, inside the mask. */
  sNode = ref(Node);
  first = true;

  override start(): void {
    this.node.active = false;
  }

  /** The first scene comes without a transition. */
  actionOut(target: Node, camera: Camera, done: () => void): void {
    const { maskNode, sNode } = this;
    if (this.first) {
      this.first = false;
      maskNode.setSize(0, 0);
      done();
      return;
    }
    this.node.active = true;
    const { x, y } = camera.worldToNode(target.worldPosition, this.node);
    maskNode.setPosition(x, y + RAISE);
    // The cover rests on the screen while the mask that holds it moves.
    sNode.setPosition(-x, -y - RAISE);
    tween(maskNode).to(SECONDS, { width: 0, height: 0 }).call(done).start();
  }

  actionIn(): void {
    tween(this.maskNode)
      .to(SECONDS, { width: OPEN, height: OPEN })
      .call(() => {
        this.node.active = false;
      })
      .start();
  }
}
