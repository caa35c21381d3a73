/*
 * Leads a new player through selling a fish: sell mode, choice of a fish, sale. A check points at
 * its target only if the player is just before that step. The first two steps are recorded when
 * the target is tapped, the last by exeSell.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { ViewObject } from '#ui/views/view-object';
import { FishingPropItem } from '../catch/fishing-prop-item';
import { GuideFishingId } from '../names';
import { isBefore, pass, show } from './steps';

const { SellMode, Select, Sell } = GuideFishingId;
/** Seconds until the cells stand in their places. */
const SETTLED = 0.3;

/** Shows how to sell a fish. */
export class GuideFishingBag extends Component {
  nodeSellMode = ref(Node);
  nodeSell = ref(Node);
  svBag = ref(ScrollView);

  checkSellMode(): void {
    this.#lead(SellMode, () => this.nodeSellMode);
  }

  checkSelect(): void {
    // The bag's cells are searched inside the callback, not before the delay, and the first one
    // found is the target. An empty bag gives null.
    this.scheduleOnce(() => {
      this.#lead(
        Select,
        () => this.svBag.node.getComponentsInChildren(FishingPropItem)[0]?.comItem.node ?? null,
      );
    }, SETTLED);
  }

  checkSell(): void {
    if (isBefore(Sell, 'GuideFishingBag.checkSell')) show(this.nodeSell, this.getComponent(ViewObject));
  }

  exeSell(): void {
    // Does nothing unless the player is just before Sell.
    pass(Sell, 'GuideFishingBag.exeSell');
  }

  #lead(step: GuideFishingId, target: () => Node | null): void {
    if (!isBefore(step, 'GuideFishingBag')) return;
    show(target(), this.getComponent(ViewObject), () => playerData.fishingData.reqRecordFishingGuide(step));
  }
}
