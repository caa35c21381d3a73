import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { BoxApi } from './box-api';
import { EquipData } from './equip-data';
import { EquipUpgrades } from './equip-upgrades';
import { EquipView } from './screen/equip-view';
import { SysEquip } from './sys-equip';

export default feature({
  player: { equip: EquipData, equipUpgrades: EquipUpgrades },
  tables: { sysEquip: SysEquip },
  requests: { boxApi: BoxApi },
  returned: ({ equips }) => {
    playerData.equip.replaceAll(equips);
    EquipView.instance?.showWaiting();
  },
});
