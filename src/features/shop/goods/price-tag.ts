/*
 * Writes prices on buttons, either as money or as a number of some item beside its icon. showPrice
 * picks the case from the row and leaves sums of money to showYuan, which shows tokens instead
 * wherever paysWithTokens holds.
 */
import type { Label } from '#engine/ui/label';
import type { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { paysWithTokens } from '#ui/common/shop/shop-rules';
import { setItemIcon } from '#ui/widgets/item-icon';

const TOKEN = 'img_dy_tb';

/** A sum in yuan that stands in a text of the tables. */
export const worthOf = (text: string): string =>
  paysWithTokens() ? `${text.replace(/[¥￥]/, '')}0钻` : text;

/** A price in money. */
export function showYuan(yuan: number, label: Label, icon: Sprite): void {
  icon.node.active = paysWithTokens();
  // Ten tokens stand for one yuan, done by appending a zero: 6 becomes "60" or "￥6".
  label.text = paysWithTokens() ? `${yuan}0` : `￥${yuan}`;
  if (paysWithTokens()) void setSprite(icon, DRD.icon.itemPath + TOKEN);
}

/** Writes on a button what the goods cost. */
export function showPrice(
  { canMoney, amount, itemId }: Pick<ShopRow, 'canMoney' | 'amount' | 'itemId'>,
  label: Label,
  icon: Sprite,
): void {
  // Comes before the branches because showYuan may switch the icon on again for tokens.
  icon.node.active = canMoney !== 1 && amount > 0;
  if (canMoney === 1) {
    // With canMoney 1 the amount is no sum but the id of a price row.
    const price = sysData.sysShop.findById(amount)?.price;
    if (price === undefined) label.text = '购买';
    else showYuan(price, label, icon);
  } else if (amount > 0) {
    label.text = String(amount);
    setItemIcon(icon, itemId);
  } else label.text = '免费';
}
