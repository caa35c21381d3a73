/*
 * Shows one word on a background. Both come from BossPortrait, which makes a tag for each entry
 * and picks the frame by its kind.
 */
import type { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** A word about what a boss can do. */
export class BossTag extends Component {
  ground = ref(Sprite);
  text = ref(Label);

  init(text: string, ground: SpriteFrame): void {
    this.text.text = text;
    this.ground.frame = ground;
  }
}
