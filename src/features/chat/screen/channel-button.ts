/*
 * Shows one channel as a button with its name, a ground that tells whether it is open, and a red
 * dot; a tap runs the callback given to init.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showRedPoint } from '#state/utils';
import type { ChannelEntry } from '../channels';

export class ChannelButton extends Component {
  text = ref(Label);
  ground = ref(Sprite);
  btnAnImg = ref(SpriteFrame);
  /** Of the channel that is open. */
  btnLiangImg = ref(SpriteFrame);
  /**
   * Does nothing until init has run, so a tap before that has no effect.
   */
  #open: () => void = () => {};

  init({ name }: ChannelEntry, isCurrent: boolean, isRed: boolean, open: () => void): void {
    this.text.text = name;
    this.#open = open;
    this.ground.frame = isCurrent ? this.btnLiangImg : this.btnAnImg;
    showRedPoint(this.node, isRed);
  }

  onClick(): void {
    this.#open();
  }
}
