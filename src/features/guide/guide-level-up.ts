import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { ViewObject } from '#ui/views/view-object';
import { pointAt } from './guide-mask';

/** On the view of the role's level: the first level is bought under guidance. */
export class GuideLevelUp extends Component {
  sjNode = ref(Node);

  override start(): void {
    if (playerData.guideData[GuideType.UpLevel] !== 1) return;
    pointAt(this.sjNode, {
      view: this.getComponent(ViewObject),
      desId: 137,
      tapped: () => playerData.setGuideData(GuideType.UpLevel, 2),
    });
  }
}
