import { Component } from '#engine/component';
import { pointAt } from '#features/guide/guide-mask';
import { Functions } from '#state/public-def/functions';
import { ParkView } from './park-view';

const FISHING_TEXT = 16;

/** Shows new players around in the park. */
export class GuidePark extends Component {
  /** For who has come from the preview of fishing. */
  forceGuideFishing(): void {
    // The picture of the park comes first, and what stands there.
    this.scheduleOnce(() => {
      const entry = this.getComponent(ParkView)?.entries.get(Functions.FISHING);
      pointAt(entry?.node ?? null, { desId: FISHING_TEXT });
    }, 0.5);
  }
}
