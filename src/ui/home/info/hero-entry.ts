import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { drawHead } from '../../common/players/common-head';
import { roleData } from '../role-data';

/** The head that each family of careers begins with. */
const USUAL_HEAD = 1;

/** The picture of the way to the hero: somebody of his own family. */
export class HeroEntry extends Component {
  icon = ref(Sprite);

  override start(): void {
    overallEventTarget.on('CareerChangeSuccessCallBack', this.#draw, this);
    this.#draw();
  }

  #draw = (): void => drawHead(this.icon, USUAL_HEAD, roleData().roleType ?? 1);
}
