// An activity: the parts of a machine are researched. On the screen: 机械研究; in messages: viktor.

import { fetchRecord } from '#features/activities/records';
import { ownMalls } from '#features/exchange-mall/goods';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { MachineViktorData } from './machine-viktor-data';
import type { MachineRecord } from './rows';
import { SysMachineViktor } from './sys-machine-viktor';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.MACHINE_ACTIVITY]: MachineRecord;
  }
}

/**
 * The first event tells which node was tried and whether it succeeded. The second carries nothing,
 * as its listeners compare themselves with mapSid.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    MachineViktorNodeChange: [change: { node: number; suc: boolean }];
    MachineViktorClickMap: [];
  }
}

// Lets the exchange mall look up the goods of this activity by table group and day.
ownMalls.set(ACTIVITY_MODE_TYPE.MACHINE_ACTIVITY, (group, areaDay) =>
  sysData.sysMachineViktor.getShopIdByDay(group, areaDay),
);

export default feature({
  player: { machineViktorData: MachineViktorData },
  tables: { sysMachineViktor: SysMachineViktor },
  activities: {
    [ACTIVITY_MODE_TYPE.MACHINE_ACTIVITY]: {
      page: 'view/machineViktorView',
      // There is no roundInfo yet, so the page takes the round as not joined.
      blank: () => ({ giftpack: {}, areaDay: 0 }),
      begin: fetchRecord,
      isRed({ actId }) {
        const { machineViktorData: machine } = playerData;
        // One data object serves whichever activity is asked about, so its actId, group and item
        // have to be set before getRed reads them.
        machine.follow(actId);
        return machine.getRed();
      },
    },
  },
});
