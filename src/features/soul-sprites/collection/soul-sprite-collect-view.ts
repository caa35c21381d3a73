/*
 * Lists the sprites of the collection by quality in a scrolling list. The start, a refresh and the
 * `ActiveSoulSpriteCollect` event each clear the list and build it again from the tables. A slot
 * gets its height right away, while its cell is filled in the slot's callback.
 */
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { SoulQualityRow } from '../rows';
import { A_LINE, SoulCollectTypeItem } from './soul-collect-type-item';

/** Heights of a quality with one line of sprites, and with two. */
const HEIGHT = { one: 316.5, two: 567.5 };

/** All sprites that there are, the best first. */
export class SoulSpriteCollectView extends HalfFullScreenView {
  scrv = ref(ScrollView);
  pref_item = ref(Prefab);
  #list: XScrollView | null = null;

  override onLoad(): void {
    // Has to exist before `initView` runs, which does nothing without it.
    this.#list = new XScrollView(this.scrv);
    overallEventTarget.on('ActiveSoulSpriteCollect', this.initView, this);
  }

  override onDestroy(): void {
    this.#list?.destroy();
  }

  override start(): void {
    this.initView();
  }

  override refresh(): void {
    this.initView();
  }

  initView(): void {
    const { sysSoulSprite } = sysData;
    this.#list?.clear();
    if (!this.#list || !this.valid) return;
    // Copied first, because `sort` works in place and would reorder the shared table.
    const rows = [...sysSoulSprite.soulSpriteQualityRef].sort((a, b) => b.quality - a.quality);
    for (const [i, row] of rows.entries()) {
      const slot = this.#list.add<SoulQualityRow>(this.pref_item);
      const { length } = sysSoulSprite.getSoulSpriteListByQuality(row.quality);
      slot.data = row;
      // Four sprites give 316.5, five give 567.5.
      slot.setRect(length > A_LINE ? HEIGHT.two : HEIGHT.one);
      // `scrollItem` is read only when the callback runs. The index goes along because the cell
      // chooses its prefab by it.
      slot.initCallback = () => slot.scrollItem?.getComponent(SoulCollectTypeItem)?.init(i, row);
    }
  }
}
