/*
 * Points at the strengthening button when the view starts, if the guide has reached step 1, and
 * moves the guide on to step 2 when the button is tapped.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { ViewObject } from '#ui/views/view-object';
import { pointAt } from './guide-mask';

/** On the view of a worn piece: the way on to its strengthening. */
export class GuideEquipPopView extends Component {
  strengthButton = ref(Node);

  override start(): void {
    if (playerData.guideData[GuideType.StrengEquip] !== 1) return;
    pointAt(this.strengthButton, {
      view: this.getComponent(ViewObject),
      desId: 148,
      // Stored only with the tap: if the view is left without it, the step stays 1 and the next
      // start points again.
      tapped: () => playerData.setGuideData(GuideType.StrengEquip, 2),
    });
  }
}
