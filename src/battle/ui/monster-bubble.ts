/*
 * Shows a text in a box that fits it, keeps the box above a target, and asks its owner to close it
 * after a while. init starts all of this and may be called again for the next text; update then
 * follows the target each frame.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FF } from '../field/ff';
import { SpeechBubble } from './unit-hud';

/** Texts up to here stand in one line. */
const BREADTH = 225;

/** What somebody says, over his head. */
export class MonsterBubble extends SpeechBubble {
  text = ref(Label);
  bg = ref(Node);
  ff: FF | null = null;
  target: Node | null = null;
  height = 100;
  #size = 1;

  override onLoad(): void {
    this.#size = Math.abs(this.node.scaleX);
  }

  /** `life` is real seconds. */
  init(target: Node, ff: FF | null, text: string, height = 100, side = 0, life = 3): void {
    this.ff = ff;
    this.target = target;
    this.height = height;
    // An earlier long text may have left the label wrapping at a fixed width, which would spoil
    // the measuring in #fit.
    this.text.overflow = 'size';
    this.text.text = text;
    this.scheduleOnce(this.#fit);
    this.scheduleOnce(this.#close, life);
    this.updatePos();
    this.setLR(side);
  }

  #fit = (): void => {
    const { text, bg } = this;
    text.layoutNow();
    if (text.node.width >= BREADTH) {
      text.overflow = 'wrap';
      text.node.width = BREADTH;
      text.layoutNow();
    }
    bg.setSize(text.node.width + 10, text.node.height + 10);
  };

  #close = (): void => this.closeHandler?.();

  override update(): void {
    this.updatePos();
  }

  updatePos(): void {
    const { ff, target, node } = this;
    // Without a living field and target the bubble stays where it is.
    if (!ff?.valid || !target?.valid) return;
    const { x, y } = ff.mapCamera.worldToNode(target.worldPosition, ff.effectNode);
    node.setPosition(x, y + this.height, 1);
  }

  /** The tail may point the other way; the text stays readable. */
  setLR(side: number): void {
    // Side 0 mirrors the whole node, so the text is mirrored once more to read normally.
    const scale = side ? this.#size : -this.#size;
    this.node.setScale(scale, this.node.scaleY, 1);
    this.text.node.setScale(side ? 1 : -1, 1, 1);
  }
}
