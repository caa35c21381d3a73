import { Component } from '#engine/component';

/** A page of the tournaments' screen. */
export abstract class ContentPanel extends Component {
  /** Its tab has been chosen. */
  abstract onShowContent(): Promise<void>;
}
