/*
 * Runs two tours over one view, both governed by the stored StrengEquip step. At step 2 two areas
 * are explained in turn, and a tap on the control after them stores 3. At step 3 a call of
 * `nextStoneGuide` leads from the tab through both gem areas and stores 4. Nothing is stored in
 * between, so whoever leaves midway starts that tour from its beginning.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { ViewObject } from '#ui/views/view-object';
import { StrengthGuide } from '../equipment/slots';
import { guideMask, pointAt } from './guide-mask';

/** Until a tapped control has done its own work. */
const MOMENT = 0.1;

const Frame = { wide: 3, high: 4 } as const;
const { StrengEquip } = GuideType;

/** On the strengthening view: explains what it shows, and later the gems. */
export class GuideStrengView extends StrengthGuide {
  rect_up = ref(Node);
  rect_mid = ref(Node);
  node_streng = ref(Node);
  /** The tab with the gems. */
  toggle = ref(Node);
  stone_up = ref(Node);
  stone_down = ref(Node);

  get #step(): number {
    return playerData.guideData[StrengEquip] ?? 0;
  }

  override onEnable(): void {
    // The view is only being filled.
    this.scheduleOnce(this.init, MOMENT);
  }

  init = (): void => {
    if (this.#step === 2) this.#point(this.rect_up, 21, Frame.wide, this.intoGuide);
  };

  intoGuide = (): void => this.#point(this.rect_mid, 22, Frame.wide, this.nextGuide);

  nextGuide = (): void => {
    guideMask()?.close();
    const isDone = () => playerData.setGuideData(StrengEquip, 3);
    // `pointAt` refuses a node outside the scene, so 3 is stored at once; otherwise the gem tour
    // would stay shut.
    if (!this.node_streng.activeInScene) isDone();
    else if (this.#step === 2) pointAt(this.node_streng, { view: this.#view, tapped: isDone });
  };

  nextStoneGuide(): void {
    if (this.#step !== 3 || guideMask()?.isGuide) return;
    this.#point(this.toggle, 145, 0, this.intoStoneGuide1);
  }

  intoStoneGuide1 = (): void => this.#point(this.stone_up, 146, Frame.high, this.intoStoneGuide2);

  intoStoneGuide2 = (): void =>
    this.#point(this.stone_down, 147, Frame.high, () => playerData.setGuideData(StrengEquip, 4));

  get #view(): ViewObject | null {
    return this.getComponent(ViewObject);
  }

  /**
   * With `rectId` 0 the target must have a click of its own; with a frame, a touch on the darkened
   * rest leads on too.
   */
  #point(target: Node, desId: number, rectId: number, then: () => void): void {
    const tapped = () => this.scheduleOnce(then, MOMENT);
    pointAt(target, { view: this.#view, desId, rectId, tapped });
  }
}
