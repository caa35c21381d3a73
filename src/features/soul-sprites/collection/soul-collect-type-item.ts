/*
 * Lays out one quality of the collection: a coloured heading and a cell for each of its sprites.
 * `init` throws away the old cells and builds new ones, and `udpateView` repeats that with the
 * data it was last given.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import type { SoulQualityRow } from '../rows';
import { SoulSpriteQualityName } from '../sys-soul-sprite';
import { SoulCollectItem } from './soul-collect-item';

/**
 * The view of the collection uses this too, to choose the height: a fifth sprite has to open the
 * second board and the taller row together.
 */
export const A_LINE = 4;

/** The sprites of a quality. */
export class SoulCollectTypeItem extends Component {
  typeName = ref(Label);
  content = ref(Node);
  /** Under the second line of sprites. */
  secondBoard = ref(Node);
  pref_item = ref(Prefab);
  /** For the best quality. */
  pref_item_big = ref(Prefab);
  quality = 1;
  idx = 0;
  data: SoulQualityRow | null = null;

  init(idx: number, data: SoulQualityRow): void {
    const { sysSoulSprite, sysEquip } = sysData;
    this.idx = idx;
    this.data = data;
    this.quality = data.quality;
    this.typeName.text = SoulSpriteQualityName[data.quality - 1] ?? '';
    this.typeName.color = sysEquip.color_list[data.quality - 1] ?? '#ffffff';
    const sprites = sysSoulSprite.getSoulSpriteListByQuality(data.quality);
    this.secondBoard.active = sprites.length > A_LINE;
    this.content.destroyAllChildren();
    // Lowest `series` first; the index given to the cells follows this order.
    for (const [i, row] of sprites.sort((a, b) => a.series - b.series).entries()) {
      // The view lists the best quality first, so index 0 is the one with big cells.
      const cell = instantiate(idx === 0 ? this.pref_item_big : this.pref_item);
      this.content.addChild(cell);
      cell.getComponent(SoulCollectItem)?.init(i, row, data);
    }
  }

  udpateView(): void {
    if (this.data) this.init(this.idx, this.data);
  }
}
