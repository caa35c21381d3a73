import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { DuelCard } from '#messages/records/card-duel';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { CardRow } from './rows';

/** Where a card lies. */
export const cardFrom = { main: 0, self: 1, other: 2, selfPlay: 3, otherPlay: 4 } as const;
export type CardFrom = (typeof cardFrom)[keyof typeof cardFrom];

const RAISED = '#AFF373';
const PLAIN = '#FFFFFF';

/** Seconds from one card of a deal to the next. */
const STEP = 0.08;
const TURN = 0.5;

/** A card, or its back while its points are hidden. */
export class CardItem extends Component {
  spr_bg = ref(Sprite);
  spr_border = ref(Sprite);
  label_num = ref(Label);
  clickHandler: ((card: DuelCard | null, item: CardItem) => void) | null = null;
  _card: DuelCard | null = null;
  _conf: CardRow | null = null;
  _from: CardFrom = cardFrom.main;
  _hidePoint = false;

  setData(card: DuelCard | null | undefined, from: CardFrom, hidePoint = false): void {
    this._card = card ?? null;
    this._conf = (card && sysData.sysCard.getCardConf(card.cid ?? 0)) ?? null;
    this._from = from;
    this._hidePoint = hidePoint;
    this.setPoint();
    this.setImage();
  }

  /** Shows the picture; the points stay as they are. */
  updateHideState(): void {
    this._hidePoint = false;
    this.setImage();
  }

  setClickHandler(handler: CardItem['clickHandler']): void {
    this.clickHandler = handler;
  }

  onClick(): void {
    this.clickHandler?.(this._card, this);
  }

  setPoint(): void {
    this.updatePoint();
  }

  updatePoint(): void {
    const { dot = 0, edot = 0 } = this._card ?? {};
    this.label_num.text = this._hidePoint || !this._card ? '' : String(edot);
    this.label_num.color = edot > dot ? RAISED : PLAIN;
  }

  setImage(): void {
    this.node.setScale(1);
    this.spr_bg.node.active = !this._hidePoint;
    const folder = DRD.icon.card;
    if (this._hidePoint) void setSprite(this.spr_border, `${folder}kapai_bei`);
    else if (this._conf) {
      void setSprite(this.spr_border, `${folder}kapai_kuang_${this._conf.quality}`);
      void setSprite(this.spr_bg, folder + this._conf.pic);
    }
  }

  /** Chained calls show cards one after the other. */
  setOpacity(animate: boolean, opacity: number, done?: () => void): void {
    stopTweens(this);
    this.node.opacity = opacity;
    if (!animate) return;
    tween(this)
      .during(STEP, () => {})
      .call(() => done?.())
      .start();
  }

  /**
   * Turns the card around; what its other side shows is for `halfway` to say. Without `done` the card lies straight at
   * once.
   */
  resetRotaion(_unused?: unknown, done?: () => void, halfway?: () => void): void {
    stopTweens(this);
    const { node } = this;
    const high = node.scaleY;
    node.setScale(high, high);
    if (!done) return;
    const widen = (share: number) => node.setScale(high * Math.max(0.02, share), high);
    tween(this)
      .during(TURN / 2, share => widen(1 - share))
      .call(() => {
        halfway?.();
        widen(0);
      })
      .during(TURN / 2, widen)
      .call(done)
      .start();
  }

  getConf(): DuelCard | null {
    return this._card;
  }
}
