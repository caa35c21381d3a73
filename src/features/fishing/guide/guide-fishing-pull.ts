/*
 * Points at the pull button while the player is just before that step, and records the step
 * through exePull, which the tap on the pointer calls as well.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { GuideFishingId } from '../names';
import { isBefore, pass, show } from './steps';

const { Pull } = GuideFishingId;

/** Shows where to pull. */
export class GuideFishingPull extends Component {
  nodePull = ref(Node);

  check(): void {
    if (!isBefore(Pull, 'GuideFishingPull.check')) return;
    // The button gets its place first.
    this.scheduleOnce(() => show(this.nodePull, null, () => this.exePull()));
  }

  exePull(): void {
    pass(Pull, 'GuideFishingPull.exePull');
  }
}
