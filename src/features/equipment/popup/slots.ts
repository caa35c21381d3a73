import { Component } from '#engine/component';

/** Tells of the suit that a piece belongs to; hidden without one. */
export abstract class SuitPanel extends Component {
  abstract init(equipId: number): void;
}
