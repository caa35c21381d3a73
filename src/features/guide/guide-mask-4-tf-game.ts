import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { screen } from '#engine/screen';
import type { Vec2 } from '#engine/vec3';
import { GuideMask } from './guide-mask';

/** From the edges of the screen to a text. */
const EDGE = 150;

/** The overlay of the game of the fairies, whose pieces are drawn from place to place. */
export class GuideMask4TFGame extends GuideMask {
  nodeFinger = ref(Node);

  override setTargetNode(...guide: Parameters<GuideMask['setTargetNode']>): void {
    super.setTargetNode(...guide);
    this.nodeFinger.active = false;
  }

  /** The game itself says when a place can be tapped. */
  override setMaskType(x: number, y: number): void {
    const isOn = this.node_hit.active;
    super.setMaskType(x, y);
    this.node_hit.active = isOn;
  }

  /** The board fills most of the screen: its text lies over the upper edge of it, away from the tray. */
  override setDes(x: number, y: number): void {
    super.setDes(x, y);
    const { node_tips } = this;
    const reach = (screen.visibleHeight - node_tips.height) / 2 - EDGE;
    const isBoard = this.guideMark.node.height > screen.visibleHeight / 2;
    node_tips.y = isBoard ? reach : Math.max(-reach, Math.min(reach, node_tips.y));
  }

  /** Shows the way again and again; both places are in the space of the hand. */
  showFinger(from: Vec2, to: Vec2): void {
    const { nodeFinger } = this;
    stopTweens(nodeFinger);
    nodeFinger.active = true;
    nodeFinger.setPosition(from.x, from.y);
    tween(nodeFinger)
      .to(1, { x: to.x, y: to.y })
      .call(() => nodeFinger.setPosition(from.x, from.y))
      .repeatForever()
      .start();
  }

  setHitNodeEnable(isOn: boolean): void {
    this.node_hit.active = isOn;
  }
}
