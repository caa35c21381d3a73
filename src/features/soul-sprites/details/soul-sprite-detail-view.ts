/*
 * Describes sprites without changing them, in one of two ways. `initView` takes a single id and
 * level and hides the seats. `setOtherData` fills the seats from another player's list, starts
 * with the best, and lets a tap on a seat move the details to that sprite.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import type { SoulSpirit } from '#messages/records/soul-spirit';
import { ViewObject } from '#ui/views/view-object';
import { SoulSpriteItem } from '../cells/soul-sprite-item';
import { bestSeated } from '../seats';
import { SpriteDetails } from './sprite-details';

/** Tells of a sprite, or of those in the fight seats of another player. Nothing can be changed here. */
export class SoulSpriteDetailView extends ViewObject {
  details = ref(SpriteDetails);
  seats = ref(Node);
  seatItems = refs(SoulSpriteItem);

  /** Shared sprites look the same. */
  initView(soulId: number, level: number, _isShared = false): void {
    this.seats.active = false;
    this.details.show(soulId, level);
  }

  setOtherData(sprites: readonly SoulSpirit[]): void {
    const best = bestSeated(sprites);
    if (!best) return;
    this.seats.active = true;
    // `filter` makes a new array, so sorting leaves the caller's list alone. The highest slot
    // comes first: 1, 3, 2 become 3, 2, 1.
    const seated = sprites
      .filter(({ soulId = 0 }) => soulId > 0)
      .sort((a, b) => (b.slot ?? 0) - (a.slot ?? 0));
    for (const [i, item] of this.seatItems.entries()) {
      const sprite = seated[i];
      item.node.active = sprite !== undefined;
      if (sprite) item.initData(i, sprite);
      item.selectCallBack = chosen => this.#choose(chosen);
    }
    this.#choose(best);
  }

  #choose(sprite: SoulSpirit): void {
    for (const item of this.seatItems) item.select.active = item.soulData === sprite;
    // With `||` a level of 0 is shown as 1, just like a missing one.
    this.details.show(sprite.soulId ?? 0, sprite.level || 1);
  }
}
