import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import type { EquipButton } from '#state/public-def/functions';
import { inUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { setSprite, showDot } from '#state/utils';
import { dotBesideHero, ways } from './ways';

const captionColors = { open: '#8F8573', closed: '#746F67' };

/**
 * The way from the equipment screen to a neighbouring feature, with what the player uses of it. It is hidden in a game
 * without that feature.
 */
export class Entrance extends Component {
  icon = ref(Sprite);
  bg = ref(Sprite);
  /** In the middle while there is nothing to show. */
  caption = ref(Label);
  /** The same below what shows. */
  worn = ref(Label);
  note = ref(Label);
  lock = ref(Node);
  /** The ground of an entrance with nothing to show. */
  defbg = ref(SpriteFrame);
  /** An `EquipButton`. */
  button = 0;
  /** For `setSprite`. */
  data: string | null = null;

  get #functionId(): number {
    return ways[this.button as EquipButton] ?? 0;
  }

  changeFuncIcon(): void {
    const { sysFuncOpen } = sysData;
    const isOpen = sysFuncOpen.IsOpenFunction(this.#functionId);
    this.node.active = sysFuncOpen.hasScreen(this.#functionId);
    const look = isOpen ? inUse(this.#functionId) : undefined;
    this.lock.active = !isOpen;
    this.caption.text = sysFuncOpen.getFuncOpenCfg(this.#functionId)?.name ?? '';
    this.caption.color = isOpen ? captionColors.open : captionColors.closed;
    this.icon.node.active = look !== undefined;
    this.caption.node.active = look === undefined;
    this.worn.text = this.caption.text;
    this.worn.node.active = look !== undefined;
    this.note.text = look?.note ?? '';
    this.data = look?.icon ?? null;
    if (look) void setSprite(this.icon, look.icon, this);
    const quality = sysData.sysEquip.fingColorId(look?.quality ?? 0);
    if (quality) void setSprite(this.bg, DRD.icon.equipQuality + quality.bottom, this);
    else this.bg.frame = this.defbg;
  }

  updateRed(): boolean | 'up' {
    const functionId = this.#functionId;
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(functionId);
    const dot = isOpen && dotBesideHero(functionId);
    showDot(this.node, dot);
    return dot;
  }
}
