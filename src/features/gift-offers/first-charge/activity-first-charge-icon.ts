import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { ownFamily } from '../offers';

/** The button of the first charge shows the weapon of the player's own family. */
export class ActivityFirstChargeIcon extends Component {
  icon = ref(Sprite);

  override onEnable(): void {
    void setSprite(this.icon, `activity_first/img_shouchong${ownFamily()}`);
  }
}
