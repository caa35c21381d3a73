import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec3 } from '#engine/vec3';
import { ZFBuffItem } from './zf-copy-buff';

/** A buff as a small picture, about which the player can read while he holds it. */
export class ZFBuffIcon extends ZFBuffItem {
  tips = ref(Node);
  /** Gets the place and the text of the buff; nothing once the player lets go. */
  clickHandler: ((place?: Vec3, text?: string) => void) | null = null;

  override onLoad(): void {
    this.tips.active = false;
    this.node.on('touch-start', () => this.clickHandler?.(this.node.worldPosition, this.des.text));
    this.node.on('touch-end', () => this.clickHandler?.());
    this.node.on('touch-cancel', () => this.clickHandler?.());
  }
}
