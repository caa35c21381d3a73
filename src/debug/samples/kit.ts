/*
 * Opens the kit's sample screens, most of them just as their markup stands.
 */
import { CardDeal } from '#ui/kit/card-deal';
import { Track, type TrackStep } from '#ui/kit/track';
import type { ViewObject } from '#ui/views/view-object';
import { pairs } from '../sample-data';
import type { Samples } from '../samples';

/**
 * Fills nothing; openSample then shows the view itself.
 */
const asWritten = () => {};

/** What a screen of each kind can look like: markup to start from lies in `assets/samples`. */
export default {
  'samples/room': asWritten,
  'samples/shelf': asWritten,
  'samples/calendar': asWritten,
  'samples/wheel': async (view: ViewObject) => {
    await view.show();
    // Takes the first five pairs, with the steps at 10 and 30 already claimed.
    const steps = [10, 30, 50, 80, 120].map((at, i): TrackStep => {
      return { at, reward: pairs[i]!, isClaimed: i < 2 };
    });
    // 63 lies between 50 and 80, so the third step is reached but unclaimed.
    view.node.getComponentInChildren(Track)?.show(63, steps, () => {});
  },
  'samples/tree': asWritten,
  'samples/gear': asWritten,
  'samples/summon': asWritten,
  'samples/reveal': async (view: ViewObject) => {
    await view.show();
    // Not awaited, so opening the sample does not wait for the turn.
    void view.node.getComponentInChildren(CardDeal)?.turn();
  },
} satisfies Samples;
