/*
 * Shows one look of the box as a row and works out from the player's data whether it is worn,
 * owned, lent or for sale. The view calls init with the look and itself; the buttons later pass
 * that same look back to the view, which sends the requests. Nothing here changes the player's
 * data, so a new state appears only when init runs again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import type { DressRow } from '#state/tables/sys-set';
import { changeNumToK, getSecond, setSprite, showRedPoint, timeConvert } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { Medallion } from '#ui/kit/medallion';
import { setItemIcon } from '#ui/widgets/item-icon';
import { USUAL_BOX } from '../sys-equip';
import type { ClayPotSkinView } from './clay-pot-skin-view';

/** The one that can be tried for an advertisement. */
const TRIAL_LOOK = 13_003;

/** A look of the box: worn, owned, or what it costs. */
export class ClayPotSkinItem extends Component {
  seat = ref(Medallion);
  lookName = ref(Label);
  desc = ref(Label);
  /** Of a look that is lent. */
  timeLeft = ref(Label);
  wornMark = ref(Node);
  wearButton = ref(Node);
  unlockButton = ref(Node);
  priceIcon = ref(Sprite);
  priceText = ref(Label);
  tryButton = ref(Node);
  #look!: DressRow;
  #view!: ClayPotSkinView;

  init(look: DressRow, view: ClayPotSkinView): void {
    this.#look = look;
    this.#view = view;
    const { bag, role } = playerData;
    const { id, default: cost } = look;
    const isUsual = id === USUAL_BOX;
    const isOwned = isUsual || role.getIsUnlock(SkinType.box, id);
    // With the usual box the stored id is 0, so the fallback lets that row count as worn.
    const isWorn = isOwned && (role.getSkillIdByType(SkinType.box) || USUAL_BOX) === id;
    const until = isOwned ? role.getSkinTime(id) : undefined;
    // A lent look has an end time and can still be bought; one that is owned for good has none and
    // shows no unlock button.
    const isForSale = !!cost && (!isOwned || until !== undefined);
    void setSprite(this.seat.icon, DRD.icon.itemPath + look.icon);
    this.seat.quality = look.quality;
    this.seat.locked = !isOwned;
    this.lookName.text = look.name;
    this.timeLeft.node.active = until !== undefined;
    // What is left is the end less the current second: an end of 1000 at second 940 leaves 60. A
    // look without an end counts from 0, which goes unseen because its label was hidden above.
    countDown(
      this.timeLeft,
      () => (role.getSkinTime(id) ?? 0) - getSecond(),
      left => `剩余${timeConvert(left)}`,
    );
    this.desc.text = look.text ?? '';
    this.wornMark.active = isWorn;
    this.wearButton.active = isOwned && !isWorn;
    this.unlockButton.active = isForSale;
    this.tryButton.active = !isOwned && id === TRIAL_LOOK;
    // The unlock button is already hidden for a look without a price, so the price parts may keep
    // what they showed before.
    if (!cost) return;
    const [itemId, amount] = cost;
    setItemIcon(this.priceIcon, itemId);
    this.priceText.text = changeNumToK(amount, 1);
    // At a price of 30, holding 30 lights the red point and 29 does not.
    showRedPoint(this.unlockButton, isForSale && bag.getAmount(itemId) >= amount);
  }

  onClickWear(): Promise<void> {
    return this.#view.dressClayPotSkin(this.#look);
  }

  onClickUnlock(): Promise<void> {
    return this.#view.unlockClayPotSkin(this.#look);
  }

  onClickTry(): void {
    this.#view.offerTrial(this.#look);
  }
}
