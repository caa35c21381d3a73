import type { FF } from '#battle/field/ff';
import type { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { Curtain } from './curtain';
import type { FightPause } from './fight-pause';
import type { HeroWalk } from './hero-walk';
import type { Turns } from './turns';

/**
 * Runs the fights of one mode: a component beside the field, so that all that it has begun ends with the field. What
 * modes have in common lies in this folder, as parts that each driver holds: `curtain = new Curtain(this)`. These four
 * every driver has, as the other parts use them.
 */
export interface FightDriver extends Component {
  readonly ff: FF;
  /** Darkens the field. */
  readonly swapMask: Node;
  readonly turns: Turns;
  readonly pause: FightPause;
  readonly curtain: Curtain;
  readonly walk: HeroWalk;
}
