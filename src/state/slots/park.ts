import { Slot } from './slot';

/**
 * A way in that stands in the home park. Its prefab is a `building`, or whatever else is drawn there, with
 * `component="ParkEntry" click="open"`. It shows once its function has a screen.
 */
export interface InPark {
  prefab: `view/${string}`;
  /** Where its foot stands, from the middle of the valley. */
  at: readonly [x: number, y: number];
  /**
   * Somebody is at work there whom the player should chase: the home screen says so in place of a red point, and
   * what has `ref="robbed"` in the prefab shows.
   */
  isRobbed?(): boolean;
  /** The player has come to the park to be led there: the text beside the hand, of `guideDescRef`. */
  guideText?(): number | undefined;
}

/** By the number of their function. */
export const inPark = new Slot<InPark>();

export const placesInPark = (): ReadonlyMap<number, InPark> => inPark;
