/*
 * Shows who holds a city: setting the owner tints roofs and flag cloth alike and hides the flag
 * when there is none.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { type Owner, owners } from '../theme';

/** A city whose roofs and flag have the colour of its owner. */
export class Castle extends Component {
  label = ref(Label);
  roofs = ref(Sprite);
  flag = ref(Node);
  cloth = ref(Sprite);
  sign = ref(Sprite);
  /**
   * This starting value paints nothing; the look changes only when the setter runs.
   */
  private holder: Owner = 'none';

  get owner(): Owner {
    return this.holder;
  }
  set owner(owner: Owner) {
    this.holder = owner;
    const color = owners[owner].roof;
    this.roofs.color = color;
    this.cloth.color = color;
    this.flag.active = owner !== 'none';
  }

  /** On its flag. */
  showSign(picture: string): void {
    // Not waited for, so callers can't tell when the picture is there.
    void setSprite(this.sign, picture);
  }
}
