// What boxes drop and the hero wears. On the screen: 装备; in messages: equip.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { forPlayer } from '#ui/common/items/item-texts';
import { viewManage } from '#ui/views/view-manage';
import { BoxApi } from './box-api';
import { EquipData } from './equip-data';
import { EquipUpgrades } from './equip-upgrades';
import { EquipView } from './screen/equip-view';
import { openStrengthening } from './strengthening/open-strengthening';
import { SysEquip } from './sys-equip';

declare module '#state/event-payloads' {
  interface EventPayloads {
    EquipStoneRedChange: [];
    EquipUpgradeLvChange: [];
    ProtectItemCompound: [];
    ChangeEquipGemWear: [part: number];
    OpenLuckyBox: [position: number];
    /** A look of the box is the player's now. */
    unlockBox: [];
  }
}

/** Of the ways that a hand can show there. */
const TO_BOXES = 1;

export default feature({
  player: { equip: EquipData, equipUpgrades: EquipUpgrades },
  tables: { sysEquip: SysEquip },
  requests: { boxApi: BoxApi },
  items: { [ItemType.ItemTypeEquip]: { picture: ({ icon }) => DRD.icon.equipIcon + forPlayer(icon) } },
  opens: {
    [Functions.STRENGTHENING]: part => openStrengthening(Number(part ?? 0)),
    // Boxes are opened on the home screen.
    [Functions.AUTO_OPENING]() {
      viewManage.closeAllView();
      overallEventTarget.emit('WeakGuide', { guide: TO_BOXES, gobuttonListid: 0 });
    },
  },
  returned: ({ equips, equipUpgrades }) => {
    playerData.equipUpgrades.replaceAll(equipUpgrades);
    playerData.equip.replaceAll(equips);
    EquipView.instance?.showWaiting();
  },
});
