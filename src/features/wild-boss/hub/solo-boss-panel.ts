import { Component } from '#engine/component';

/** The ladder for those who fight alone, as a tab of the hub. Another feature brings it. */
export abstract class SoloBossPanel extends Component {
  /** `isReallyOpen`: the wild bosses are there, too. */
  abstract init(isReallyOpen: boolean): void;
}
