import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** In the order of the pictures. */
const STATES = ['next', 'done', 'today', 'last'] as const;
export type LeafState = (typeof STATES)[number];

const OUT = 1.06;
const FADED = 140;

/** A day of a calendar: that of today stands out, and those that are done are stamped. */
export class Leaf extends Component {
  label = ref(Label);
  paper = ref(Sprite);
  /** What the day holds. */
  body = ref(Node);
  stamp = ref(Node);
  /** Room for the stamp below what it would hide. */
  foot = ref(Node);
  looks = refs(SpriteFrame);
  private shownState: LeafState = 'next';

  get state(): LeafState {
    return this.shownState;
  }
  set state(state: LeafState) {
    this.shownState = state;
    this.paper.frame = this.looks[STATES.indexOf(state)] ?? null;
    this.stamp.active = state === 'done';
    this.foot.active = state === 'done';
    this.body.opacity = state === 'done' ? FADED : 255;
    this.node.setScale(state === 'today' ? OUT : 1);
    // Over its neighbours.
    this.node.priority = state === 'today' ? 1 : 0;
  }
}
