/*
 * Offers the gift of the last entry in `playerData.zhigou`, with its first reward as the featured
 * thing. `#refresh` runs on load and on `ActivityZhiGouRefresh`; it finds the gift, the player's
 * rewards and the item, fills the texts and leaves the picture to `#showThing`. If gift or item
 * cannot be found, the view closes. Purchase and clock read the last entry anew, so they follow
 * the list when it changes.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { bonusOf, showFashion } from '#features/role/fashion-model';
import { showPrice } from '#features/shop/goods/price-tag';
import type { GiftRow } from '#features/shop/rows';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { setSprite } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { Medallion } from '#ui/kit/medallion';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { showRowOf } from '../first-charge/show-row';
import { buyGift, giftOf, ownFamily, ownRewards, timeLeftOf } from '../offers';

/** One precious thing, and what comes with it. The newest offer shows. */
export class ActivitySpecialSaleView extends HalfFullScreenView {
  itemParentNodes = ref(Node);
  priceTxt = ref(Label);
  titleTxt = ref(Label);
  attrTxt = ref(Label);
  nameTxt = ref(Label);
  qualityTxt = ref(Label);
  descTxt = ref(Label);
  effectTypeText = ref(Label);
  timeTxt = ref(Label);
  dy_icon = ref(Sprite);
  /** The featured thing: a wing or any other item, a fashion that the hero wears, or a look of boxes. */
  wingNode = ref(Medallion);
  codexNode = ref(Node);
  clay_skin = ref(Sprite);

  override getViewName(): string {
    return 'ActivitySpecialSaleView';
  }

  override onLoad(): void {
    overallEventTarget.on('ActivityZhiGouRefresh', this.#refresh, this);
    this.#refresh();
  }

  get #gift(): GiftRow | undefined {
    return giftOf(playerData.zhigou.at(-1)?.[0]);
  }

  #refresh = (): void => {
    const gift = this.#gift;
    const rewards = gift ? ownRewards(gift) : [];
    // Without a gift or rewards the id falls back to 0, and a lookup that finds no item leads to
    // the close below.
    const item = sysData.sysItem.getItemCfg(rewards[0]?.[0] ?? 0);
    if (!gift || !item) {
      this.close();
      return;
    }
    const { suffix, second, grade } = showRowOf(gift, ownFamily());
    this.titleTxt.text = gift.name;
    this.nameTxt.text = item.name;
    this.qualityTxt.text = grade;
    this.descTxt.text = item.manual ?? '';
    this.effectTypeText.text = suffix;
    this.attrTxt.text = second;
    // Has to follow the line that sets `attrTxt`: for a look its bonus replaces the gift's text,
    // and in the other order the bonus would be lost.
    this.#showThing(item);
    PropItem.showItems(this.itemParentNodes, rewards);
    showPrice({ canMoney: 1, amount: gift.price[0] ?? 0, itemId: 0 }, this.priceTxt, this.dy_icon);
    countDown(this.timeTxt, () => timeLeftOf(playerData.zhigou.at(-1) ?? []) ?? 0, '');
  };

  #showThing({ type, icon, quality, effect: [kind = 0, lookId] = [] }: ItemRow): void {
    // For a fashion the effect holds a kind and the id of a look within it. Other items search an
    // empty list, so the numbers in their effect are not taken for a look.
    const looks = type === ItemType.ItemTypeFashion ? sysData.sysSet.getDressSum(kind) : [];
    const look = looks.find(({ id }) => id === lookId);
    const isWorn = kind === SkinType.clothEx || kind === SkinType.weaponEx;
    // Exactly one of the three nodes is on: `codexNode` for a look that is worn, `clay_skin` for
    // another look, `wingNode` without one. A fashion whose look is not found therefore falls back
    // to the medallion with the item's own icon and quality.
    this.codexNode.active = !!look && isWorn;
    this.clay_skin.node.active = !!look && !isWorn;
    this.wingNode.node.active = !look;
    if (!look) {
      void setSprite(this.wingNode.icon, DRD.icon.itemPath + icon);
      this.wingNode.quality = quality;
    } else if (isWorn) showFashion(look, this.codexNode);
    else void setSprite(this.clay_skin, DRD.icon.itemPath + look.icon);
    if (look) this.attrTxt.text = bonusOf(look);
  }

  onBuyClickCB(): void {
    if (this.#gift) buyGift(this.#gift, this.#gift.name, 'ActivitySpecialSaleView.onBuyClickCB:');
  }
}
