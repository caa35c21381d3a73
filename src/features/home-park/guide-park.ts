import { Component } from '#engine/component';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { Functions } from '#state/public-def/functions';
import { placesInPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { ParkView } from './park-view';

const FISHING_TEXT = 16;

/** Shows new players around in the park, as soon as everything stands there. */
export class GuidePark extends Component {
  #lead: (() => void) | null = () => this.#leadOn();

  /** For who has come from the preview of fishing. */
  forceGuideFishing(): void {
    this.#lead = () => this.#pointAt(Functions.FISHING, FISHING_TEXT);
  }

  override update(): void {
    const lead = this.#lead;
    if (!lead || !this.getComponent(ParkView)?.isBuilt) return;
    this.#lead = null;
    lead();
  }

  /** The home screen has sent him here for one of the places. */
  #leadOn(): void {
    if (guideMask()?.isGuide) return;
    for (const [functionId, { guideText }] of placesInPark()) {
      const text = sysData.sysFuncOpen.IsOpenFunction(functionId) && guideText?.();
      if (text && this.#pointAt(functionId, text)) return;
    }
  }

  #pointAt(functionId: number, desId: number): boolean {
    return pointAt(this.getComponent(ParkView)?.entries.get(functionId)?.node ?? null, { desId });
  }
}
