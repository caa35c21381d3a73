/*
 * Lists a given catch once, without asking the server for anything. The fish have to be handed
 * over through setData before start runs, because start draws them and a later setData does not
 * redraw.
 */
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import type { FishInfo } from '#messages/records/fish';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { FishingPropItem } from './fishing-prop-item';

/** What was caught while the player was elsewhere. */
export class FishingReapView extends ViewObject {
  svItem = ref(ScrollView);
  pfItem = ref(Prefab);
  #fish: readonly FishInfo[] = [];
  #list!: XScrollView;

  setData(fish: readonly FishInfo[]): void {
    this.#fish = fish;
  }

  override start(): void {
    this.#list = new XScrollView(this.svItem);
    this.#list.showRows(this.#fish, this.pfItem, FishingPropItem, (cell, fish, index) =>
      cell.setData(fish, index),
    );
  }

  override onDestroy(): void {
    // The list is made in start, so a view destroyed earlier has none.
    this.#list?.destroy();
  }
}
