import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { GuideSoulId } from '../sys-soul-sprite';
import { SoulSpriteMainView } from './soul-sprite-main-view';

/** The seat from which the first merged sprite goes into the fight. */
const SECOND = 2;

/** Shows how sprites are called, merged and sent into the fight. */
export class GuideSoul extends Component {
  btn_touch = ref(Node);
  /** Hands that show the way of a finger: onto another sprite, and up into the fight. */
  move1 = ref(Node);
  move2 = ref(Node);

  override onLoad(): void {
    this.move1.active = false;
    this.move2.active = false;
  }

  override start(): void {
    if (playerData.guideData[GuideType.SoulGame] !== GuideSoulId.Home) return;
    // What it points at gets its place first.
    this.scheduleOnce(() => this.#pointAtCall(() => this.scheduleOnce(this.nextZh)));
  }

  #pointAtCall(called: () => void): void {
    const tapped = () => {
      playerData.setGuideData(GuideType.SoulGame, GuideSoulId.Tab);
      called();
    };
    pointAt(this.btn_touch, { view: this.getComponent(SoulSpriteMainView), tapped });
  }

  /** The second call brings a sprite to merge with. */
  nextZh = (): void => this.#pointAtCall(() => this.guideHc());

  guideHc(): void {
    const view = this.getComponent(SoulSpriteMainView)!;
    this.move1.active = true;
    view.hcFinishCallback = slot => {
      view.hcFinishCallback = null;
      this.move1.active = false;
      if (slot !== SECOND) return;
      this.move2.active = true;
      view.szFinishCallback = () => {
        view.szFinishCallback = null;
        this.move2.active = false;
      };
    };
  }
}
