import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { qualities } from '../theme';
import { setItemIcon } from '../widgets/item-icon';
import { QualityLook } from './quality-look';

/** Seconds for half a turn. */
const HALF = 0.12;

/** A card with something to be won, in the colour of its quality. Face down it keeps its secret. */
export class PrizeCard extends QualityLook {
  icon = ref(Sprite);
  /** The name. */
  label = ref(Label);
  count = ref(Label);
  /** A word in the upper corner, hidden while empty. */
  mark = ref(Label);
  markNode = ref(Node);
  paper = ref(Sprite);
  front = ref(Node);
  back = ref(Node);
  shadow = ref(Node);
  /** Shows in place of the front, such as the card of a skill. Set it before the card is closed or opened. */
  face: Node | null = null;
  private isClosed = false;

  protected override showQuality(): void {
    const look = qualities[this.quality - 1] ?? qualities[0];
    this.paper.color = look.plate[1];
    this.label.color = look.text;
  }

  get closed(): boolean {
    return this.isClosed;
  }
  set closed(closed: boolean) {
    stopTweens(this);
    this.#show(closed);
    this.node.setScale(this.node.scaleY);
  }

  #show(closed: boolean): void {
    this.isClosed = closed;
    this.front.active = !closed && !this.face;
    if (this.face) this.face.active = !closed;
    this.back.active = closed;
    // That of the card, which another face doesn't fill.
    this.shadow.active = closed || !this.face;
  }

  showItem(itemId: number, amount: number): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    setItemIcon(this.icon, itemId);
    this.quality = item?.quality ?? 1;
    this.label.text = item?.name ?? '';
    this.count.text = `x${changeNumToK(amount, 1)}`;
  }

  setMark(text: string): void {
    this.mark.text = text;
    this.markNode.active = text !== '';
  }

  /** Turns the card face up. */
  turn(): void {
    if (!this.isClosed) return;
    const { node } = this;
    const wide = node.scaleY;
    tween(this)
      .during(HALF, share => {
        node.setScale(wide * (1 - share), wide);
      })
      .call(() => this.#show(false))
      .during(HALF, share => {
        node.setScale(wide * share, wide);
      })
      .start();
  }
}
