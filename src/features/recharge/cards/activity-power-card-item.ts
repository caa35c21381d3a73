/*
 * Turns one text line into labels and item icons: the line is split at `&`, pieces with a `*` go
 * to the icons with their amounts, and the others go to the labels.
 */
import { Component } from '#engine/component';
import { refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setItemIcon } from '#ui/widgets/item-icon';

/** No line has more pieces. */
const PIECES = 5;

/** A line about what a card brings, such as `每日赠送&3011*2`: texts, and items with their amounts. */
export class ActivityPowerCardItem extends Component {
  texts = refs(Label);
  icons = refs(Sprite);
  counts = refs(Label);

  setData(line: string): void {
    // Hidden first, so that a shorter line leaves nothing of a longer one on show.
    for (const { node } of [...this.texts, ...this.icons, ...this.counts]) node.active = false;
    const pieces = line.split('&').slice(0, PIECES);
    // `每日赠送&3011*2` gives one text and one item, 3011 with the amount 2; pieces beyond the slots
    // are dropped.
    const items = pieces.filter(piece => piece.includes('*')).slice(0, this.icons.length);
    const texts = pieces.filter(piece => !piece.includes('*')).slice(0, this.texts.length);
    for (const [i, item] of items.entries()) {
      const [itemId = '', amount = ''] = item.split('*');
      this.icons[i]!.node.active = true;
      this.counts[i]!.node.active = true;
      this.counts[i]!.text = amount;
      setItemIcon(this.icons[i]!, Number.parseInt(itemId, 10));
    }
    for (const [i, text] of texts.entries()) {
      this.texts[i]!.node.active = text !== '';
      this.texts[i]!.text = text;
    }
  }
}
