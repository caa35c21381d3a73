/*
 * Fills the title, description and price of a text dialog in one `init` call, while the input, the
 * content check and the callback come from `TextDialog`.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { TextDialog } from './text-dialog';

/** For a new name that always costs something. */
export class CommonChangeNameEx extends TextDialog {
  title = ref(Label);
  descTxt = ref(Label);
  item_icon = ref(Sprite);
  item_label = ref(Label);

  init(title: string, desc: string, costIcon: string, cost: string | number): void {
    this.title.text = title;
    this.descTxt.text = desc;
    void setSprite(this.item_icon, costIcon);
    this.item_label.text = String(cost);
  }
}
