import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { guideMask, pointAt } from './guide-mask';

/** Steps of the guide: the home screen has led here, and the player has drawn. */
const Step = { led: 1, drawn: 2 } as const;

/** Points new players to their first draw. Whatever button of the view they tap, its handler calls `nextGuide`. */
abstract class GuideFirstDraw extends Component {
  /** The button that draws; the view sets it. */
  nodeLight: Node | null = null;
  protected abstract readonly guide: GuideType;

  override onEnable(): void {
    // What it points at gets its place first.
    this.scheduleOnce(() => this.init());
  }

  init(): void {
    if (this.isDue()) pointAt(this.nodeLight, { tapped: () => this.#store() });
  }

  nextGuide(): void {
    if (!this.isDue()) return;
    guideMask()?.close();
    this.#store();
  }

  protected isDue(): boolean {
    return playerData.guideData[this.guide] === Step.led;
  }

  #store(): void {
    playerData.setGuideData(this.guide, Step.drawn);
  }
}

/** Of a skill. */
export class GuideGetSkill1 extends GuideFirstDraw {
  protected readonly guide = GuideType.Skill;
}

/** Of a pet. */
export class GuideGetYs1 extends GuideFirstDraw {
  protected readonly guide = GuideType.Pet;

  protected override isDue(): boolean {
    return super.isDue() && sysData.sysFuncOpen.IsOpenFunction(Functions.PET_DRAWS);
  }
}
