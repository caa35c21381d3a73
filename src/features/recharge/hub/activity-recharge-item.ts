/*
 * Shows one offer as a row and lets the player act on it. The caller hands in one kind of row,
 * `setData` turns it into an `Offer`, and `#draw` puts that on the labels and nodes. The offer is
 * kept, because both click handlers read it later. Its `isRed` also goes back to the caller, so
 * that a list can learn where something waits without asking again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showPrice } from '#features/shop/goods/price-tag';
import { dropItems, setSprite, showRedPoint } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';
import type { CardRecord } from '../cards/card-state';
import type { CardRow, FundRow, WarOrderRow } from '../rows';
import { cardOffer, fundOffer, type Offer, signFundOffer, warOrderOffer } from './offers';

/** A row of the recharge gifts: a privilege card, a war order, a fund or a sign fund. */
export class ActivityRechargeItem extends Component {
  bgNode = ref(Sprite);
  nameLb = ref(Label);
  noteLb = ref(Label);
  tmLb = ref(Label);
  item = ref(PropItem);
  btnNode = ref(Node);
  costLb = ref(Label);
  costNode = ref(Sprite);
  areadyGet = ref(Node);
  statusLb = ref(Label);
  #offer: Offer | null = null;

  /** One of them is given, a card with its record. Whether something waits there. */
  setData(
    card: CardRow | null,
    record: CardRecord = null,
    warOrder: WarOrderRow | null = null,
    fund: FundRow | null = null,
    signFund: number | null = null,
  ): boolean {
    // The first argument that is given wins, in the order card, war order, fund, sign fund. With
    // none of them, a sign fund with activity id 0 is looked up.
    const offer = card
      ? cardOffer(card, record)
      : warOrder
        ? warOrderOffer(warOrder)
        : fund
          ? fundOffer(fund)
          : signFundOffer(signFund ?? 0);
    this.#offer = offer;
    this.#draw(offer);
    return offer.isRed;
  }

  #draw({ name, picture, note, time, reward, price, caption, isDone = false, isRed }: Offer): void {
    this.nameLb.text = name;
    this.noteLb.text = note;
    this.tmLb.text = time;
    void setSprite(this.bgNode, picture);
    this.item.node.active = reward !== undefined;
    if (reward) this.item.setData(reward);
    this.btnNode.active = !isDone;
    // Button and mark exclude each other, and the caption is written for both, so whichever is
    // visible has its text.
    this.areadyGet.active = isDone;
    this.statusLb.text = caption;
    this.costLb.text = caption;
    // Hidden on every draw, so that a row filled a second time without a price keeps no icon from
    // before.
    this.costNode.node.active = false;
    if (price) showPrice({ canMoney: 1, amount: price, itemId: 0 }, this.costLb, this.costNode);
    showRedPoint(this.btnNode, isRed);
  }

  onclickButton(): void {
    const offer = this.#offer;
    // An offer without `take` opens its view instead; before `setData` has run, a click does
    // nothing.
    if (!offer?.take) offer?.open();
    else {
      offer.take(({ data }) => {
        // The reply may come after the row has been destroyed, as happens when the list around it
        // is built anew.
        if (this.valid) dropItems(data?.reward, this.btnNode, true);
      });
    }
  }

  onclickRow(): void {
    this.#offer?.open();
  }
}
