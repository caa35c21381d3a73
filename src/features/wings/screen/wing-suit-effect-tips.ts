import { ref } from '#engine/refs';
import { ViewObject } from '#ui/views/view-object';
import { WingSuitPanel } from '../cells/suit-panel';
import type { SuitEntry } from './suit-summary';

/** A suit of the scheme with all that it can do. */
export class WingSuitEffectTips extends ViewObject {
  suit = ref(WingSuitPanel);

  setData({ setCfg: { suitId, quality } }: SuitEntry): void {
    this.suit.setData(suitId, quality);
  }
}
