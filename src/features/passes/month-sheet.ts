import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';

const WEEK = 7;
/** From one day to the next, and to the one below. */
const STEP = [25, 22] as const;
const colors = { signed: '#e8503f', next: '#f7a823', later: '#e2d2b0' };

/** A month at a glance: what is signed, what comes next and what is left. */
export class MonthSheet extends Component {
  day = ref(SpriteFrame);

  show(signed: number, length: number): void {
    this.node.destroyAllChildren();
    for (let i = 0; i < length; i++) {
      const node = new Node('day');
      const color = i < signed ? colors.signed : i === signed ? colors.next : colors.later;
      node.addComponent(Sprite, { frame: this.day, color });
      node.width = node.height = 16;
      node.setPosition(((i % WEEK) - (WEEK - 1) / 2) * STEP[0], (2 - Math.floor(i / WEEK)) * STEP[1]);
      this.node.addChild(node);
    }
  }
}
