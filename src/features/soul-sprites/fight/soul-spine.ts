import { Component } from '#engine/component';
import { SpineView } from '#engine/motion/spine';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';

/** Looks are named "skin_" and a number. */
const NUMBER_AT = 5;

/** Places a sprite as high as its look needs it. */
export class SoulSpine extends Component {
  spine = ref(SpineView);
  /** By the number of the look: the better ones have more around them. */
  height: readonly number[] = [0, 0, 0, 8, 8, 16, 16, 24, 24, 24];

  init({ soulId }: { soulId: number }): void {
    const row = sysData.sysSoulSprite.getSoulSpriteCfg(soulId);
    const holder = this.spine.node.parent;
    if (!row || !holder) return;
    this.spine.skin = row.skin;
    holder.setPosition(holder.x, this.height[Number.parseInt(row.skin.slice(NUMBER_AT), 10)] ?? 0);
  }
}
