import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { ViewObject } from '#ui/views/view-object';
import { beginTitleGuide } from '../role/title-guide';
import { pointAt } from './guide-mask';
import { canLevelUp } from './introductions';

/** Until a tapped control has done its own work. */
const MOMENT = 0.1;

/** On the view of the role's level: what a level brings, the first levels, and then the way to the next title. */
export class GuideYjjs extends Component {
  /** What the next level brings. */
  rect_node = ref(Node);
  /** Buys a level. */
  qhNode = ref(Node);
  /** Leads to the next title. */
  sjNode = ref(Node);
  /** Where experience becomes levels. */
  equipNode = ref(Node);

  override start(): void {
    // The view is only being filled.
    this.scheduleOnce(this.guide2001_1, MOMENT);
  }

  /** For a host that only wants to show where levels come from, once. */
  init(): void {
    if (playerData.guideData[GuideType.guanziLv]) return;
    pointAt(this.equipNode, { view: this.getComponent(ViewObject), desId: 1 });
    playerData.setGuideData(GuideType.guanziLv, 1);
  }

  guide2001_1 = (): void => {
    const tapped = () => this.scheduleOnce(this.guide2001_2, MOMENT);
    this.#guide(1, this.rect_node, tapped, { desId: 137, rectId: 3 });
  };

  guide2001_2 = (): void => {
    const tapped = () => this.#afterLevel(this.guide2001_3);
    if (this.qhNode.activeInScene) this.#guide(2, this.qhNode, tapped, { desId: 138 });
  };

  guide2001_3 = (): void => {
    // Without experience for a second level the button would only tell where there is more.
    if (canLevelUp()) this.#guide(3, this.qhNode, () => this.#afterLevel(this.guide2001_4));
    else if (playerData.guideData[GuideType.UpLevel] === 3) {
      playerData.setGuideData(GuideType.UpLevel, 4);
      this.guide2001_4();
    }
  };

  guide2001_4 = (): void => this.#guide(4, this.sjNode, beginTitleGuide);

  /** Only then is it known what experience is left. */
  #afterLevel(next: () => void): void {
    overallEventTarget.once('LevelUp', () => this.scheduleOnce(next, MOMENT), this);
  }

  /** Each step is stored before the tap, so that whoever leaves meanwhile goes on with the next one. */
  #guide(
    step: number,
    place: Node,
    tapped?: () => void,
    words: { desId?: number; rectId?: number } = {},
  ): void {
    if (playerData.guideData[GuideType.UpLevel] !== step) return;
    playerData.setGuideData(GuideType.UpLevel, step + 1);
    pointAt(place, { view: this.getComponent(ViewObject), ...words, tapped });
  }
}
