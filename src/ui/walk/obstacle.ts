import { Component } from '#engine/component';
import type { Rect } from '#engine/vec3';
import { footOf } from './depth';

/** What figures on a `WalkGround` walk around. */
export class Obstacle extends Component {
  /** Of the floor that it covers, from its foot up. */
  breadth = 100;
  deep = 40;

  get floor(): Rect {
    const { node, breadth, deep } = this;
    return { x: node.x - breadth / 2, y: footOf(node), width: breadth, height: deep };
  }
}
