import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { TDGameCtrl } from './td-game-ctrl';

/** Steps of the guide within a run. Those in between belong to its windows. */
export const GuideStep = {
  entered: 4,
  summoned: 5,
  lucky: 6,
  drawing: 7,
  drawn: 8,
  enhance: 9,
  last: 10,
  over: 11,
} as const;

export const guideStep = (): number => playerData.guideData[GuideType.towerDefend] ?? 0;

/** Only on this device: a run that breaks off begins its guide again. */
export function setLocalStep(step: number): void {
  playerData.guideData[GuideType.towerDefend] = step;
}

/** The server notes it, and the guide does not come again. */
export const recordStep = (step: number): void => playerData.setGuideData(GuideType.towerDefend, step);

/** Shows who is new to it the way through his first run. */
export class TDGuildStep1 extends Component {
  summonBtn = ref(Node);
  randSummonBtn = ref(Node);
  enhBtn = ref(Node);

  get #view(): ViewObject | null {
    return viewManage.getTopView();
  }

  override start(): void {
    if (guideStep() !== GuideStep.entered) return;
    const tapped = () => recordStep(GuideStep.summoned);
    pointAt(this.summonBtn, { view: this.#view, tapped });
  }

  /** No monster comes while a mask keeps the player from his buttons. */
  override update(): void {
    const { holds } = this.getComponent(TDGameCtrl)!;
    if (guideMask()?.isGuide) holds.hold('guide');
    else holds.release('guide');
  }

  /** The first boss has left luck coins, and later ones enough to enhance. */
  exStep5(): void {
    const step = guideStep();
    if (step === GuideStep.summoned) {
      pointAt(this.randSummonBtn, { view: this.#view, tapped: () => setLocalStep(GuideStep.lucky) });
    } else if (step === GuideStep.drawn) {
      pointAt(this.enhBtn, { view: this.#view, tapped: () => setLocalStep(GuideStep.enhance) });
    }
  }
}
