import { Component } from '#engine/component';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { Functions } from '#state/public-def/functions';
import { placesInPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { ParkView } from './park-view';

const FISHING_TEXT = 16;

/** Seconds in which the picture of the park comes, and what stands there. */
const ARRIVAL = 0.5;

/** Shows new players around in the park. */
export class GuidePark extends Component {
  override start(): void {
    this.scheduleOnce(this.#leadOn, ARRIVAL);
  }

  /** For who has come from the preview of fishing. */
  forceGuideFishing(): void {
    this.scheduleOnce(() => this.#pointAt(Functions.FISHING, FISHING_TEXT), ARRIVAL);
  }

  /** The home screen has sent him here for one of the places. */
  #leadOn = (): void => {
    if (guideMask()?.isGuide) return;
    for (const [functionId, { guideText }] of placesInPark()) {
      const text = sysData.sysFuncOpen.IsOpenFunction(functionId) && guideText?.();
      if (text && this.#pointAt(functionId, text)) return;
    }
  };

  #pointAt(functionId: number, desId: number): boolean {
    return pointAt(this.getComponent(ParkView)?.entries.get(functionId)?.node ?? null, { desId });
  }
}
