import { Component } from '#engine/component';

/** Steps of the tutorial on the popup of a new drop. The tutorial derives its own from these classes. */
export abstract class NewDropGuide extends Component {
  /** Points at the wear button, for a part on which nothing is worn. */
  abstract init(): void;
  abstract setGuide3(): void;
}

export abstract class BetterDropGuide extends Component {
  /** Points at the wear button of a better piece. */
  abstract init(): void;
  /** The next tap ends the step. */
  abstract init1(): void;
  abstract nextGuide(): void;
}

/** The same on the settings of automatic opening. */
export abstract class AutoOpenGuide extends Component {
  abstract nextGuide(): void;
  abstract endGuide(): void;
}

/** And on the strengthening view. */
export abstract class StrengthGuide extends Component {
  /** Gems can be inlaid for the first time. */
  abstract nextStoneGuide(): void;
}
