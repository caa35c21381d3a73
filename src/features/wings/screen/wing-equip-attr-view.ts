import type { WingSchemeRecord } from '#messages/records/wing';
import { playerData } from '#state/player-data';
import { StatsDataToAttr } from '#state/utils';
import { CommonAttrView } from '#ui/common/controls/common-attr-view';

/** All that wings give: the player's own with what fuses have added, or those of another. */
export class WingEquipAttrView extends CommonAttrView {
  initView(): void {
    this.init(StatsDataToAttr(playerData.wingData.getAllAttr()));
  }

  initOther(schemes: readonly WingSchemeRecord[] | undefined): void {
    this.init(StatsDataToAttr(playerData.wingData.getOtherAllNormalAttr(schemes)));
  }
}
