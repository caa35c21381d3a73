import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { ViewObject } from '#ui/views/view-object';
import { AutoOpenGuide } from '../equipment/slots';
import { guideMask, pointAt } from './guide-mask';

/** Its key in the guide state. */
const AUTO = 13;

/** Until a tapped control has done its own work. */
const MOMENT = 0.1;

/** The player has never let boxes open by themselves. */
export const isNewToAuto = (): boolean => !playerData.guideData[AUTO];

/** On the settings of automatic opening: what they are for, and the way to the start. */
export class GuideAuto extends AutoOpenGuide {
  /** The first of the settings. */
  rect_node = ref(Node);
  /** Keeps only what raises the fight score. */
  nodeUp = ref(Node);
  nodeOpen = ref(Node);

  override onEnable(): void {
    // The view is only being filled.
    this.scheduleOnce(this.#explain, MOMENT);
  }

  #explain = (): void => {
    const tapped = () => this.scheduleOnce(this.intoGuide, MOMENT);
    if (isNewToAuto()) pointAt(this.rect_node, { view: this.#view, desId: 4, rectId: 3, tapped });
  };

  /** A switch that is on already stays so. */
  intoGuide = (): void => {
    if (playerData.role.getAutoData().CP) this.nextGuide();
    else pointAt(this.nodeUp, { view: this.#view });
  };

  nextGuide(): void {
    guideMask()?.close();
    if (isNewToAuto()) pointAt(this.nodeOpen, { view: this.#view, force: false });
  }

  endGuide(): void {
    guideMask()?.close();
    if (isNewToAuto()) playerData.setGuideData(AUTO, 2);
  }

  get #view(): ViewObject | null {
    return this.getComponent(ViewObject);
  }
}
