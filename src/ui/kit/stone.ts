import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';

/** In the order of the pictures. */
const STATES = ['plain', 'free', 'waiting', 'ready'] as const;
export type StoneState = (typeof STATES)[number];

/** A stone that a figure stands on; light rises around who is ready. */
export class Stone extends Component {
  base = ref(Sprite);
  light = ref(Node);
  looks = refs(SpriteFrame);
  private shownState: StoneState = 'plain';

  get state(): StoneState {
    return this.shownState;
  }
  set state(state: StoneState) {
    this.shownState = state;
    this.base.frame = this.looks[STATES.indexOf(state)] ?? null;
    this.light.active = state === 'ready';
  }
}
