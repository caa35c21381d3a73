import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { refs } from '#engine/refs';

const UNLIT = 64;

/** A row of stars of which the first ones shine. */
export class Stars extends Component {
  stars = refs(Node);
  private shining = 0;

  get lit(): number {
    return this.shining;
  }
  set lit(lit: number) {
    this.shining = lit;
    for (const [i, star] of this.stars.entries()) star.opacity = i < lit ? 255 : UNLIT;
  }
}
