import { Component } from '#engine/component';

/** Steps of the tutorial on the fight. The tutorial derives its own from this. */
export abstract class FightGuide extends Component {
  /** The first wave comes. */
  abstract exGuide1_1(): void;
  /** A boss stands before the hero. */
  abstract exGuideBoss(): void;
}
