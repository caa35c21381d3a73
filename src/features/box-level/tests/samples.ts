/*
 * Fills the shared player data so that the box views can be looked at without playing up to them.
 * The state has to be set before a view draws from it.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { EquipBoxLv } from '#features/box-level/equip-box-lv';
import type { EquipBoxLvConfirmView } from '#features/box-level/equip-box-lv-confirm-view';
import { RUNNING } from '#features/role/role-box';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/utils';

export default {
  'view/box_level/box_level_view': (_: EquipBoxLv) => {
    own({ 1005: 12_345 });
    Object.assign(playerData.role._roleData, { boxLevel: 19, boxUpStage: RUNNING });
    // 43,659 seconds are 12 hours, 7 minutes and 39 seconds; the cooldown below has 19 minutes and
    // 59 seconds left.
    playerData.cycle.updateData(CycleOperType.BoxUpgradeEnd, getSecond() + 43_659);
    playerData.cycle.updateData(CycleOperType.BoxUpgradeAdCold, getSecond() + 1199);
  },
  'view/equipBoxLvConfirmView': (view: EquipBoxLvConfirmView) => {
    own({ 1005: 12_345 });
    view.init();
  },
} satisfies Samples;
