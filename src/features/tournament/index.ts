// Contests on some evenings: of each career of a server, and of all servers around. On the screen: 职业赛; in messages: occPvP.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { crossHub, localHub } from './hub';
import { OccupationPVPApi } from './occupation-pvp-api';
import { OccupationPVPData } from './occupation-pvp-data';
import { OccupationPVPHelper } from './occupation-pvp-helper';
import { SysOccupationPVP } from './sys-occupation-pvp';

/** Rows of `ActivitySchedule`. */
const LOCAL = 6;
const CROSS = 7;

const isCrossOpen = (): boolean => sysData.sysFuncOpen.IsOpenFunction(Functions.CROSS_TOURNAMENT);
const days = () => sysData.sysOccupationPVP.occupationPVPParameter;

/** What the player has yet to look at belongs to the contest that has its turn. */
const hasNews = (isCross: boolean): boolean => {
  const { occupationPVPData: data } = playerData;
  return data.hasRedPoint4Check() && data.isCrossNow() === isCross;
};
const localDot = () => playerData.occupationPVPData.hasRedPoint() || hasNews(false);
const crossDot = () => playerData.occupationPVPData.hasCrossRedPoint() || hasNews(true);

export default feature({
  player: { occupationPVPData: OccupationPVPData },
  tables: { sysOccupationPVP: SysOccupationPVP },
  requests: { occupationPVPApi: OccupationPVPApi },
  pushes: {
    onAreaOccPvPEventPush: push => overallEventTarget.emit('OccPvPEventPush', push),
    onCrossOccPvPEventPush: push => overallEventTarget.emit('CrossOccPvPEventPush', push),
  },
  opens: {
    [Functions.TOURNAMENT]: 'view/tournament/tournament_view',
    [Functions.CROSS_TOURNAMENT]: 'view/tournament/cross_tournament_view',
  },
  dots: { [Functions.TOURNAMENT]: localDot, [Functions.CROSS_TOURNAMENT]: crossDot },
  hubModes: { [FbId.occPVP]: localHub, [FbId.occPVPCross]: crossHub },
  calendar: {
    [LOCAL]: {
      // Where both would be on one day, that of all servers takes its place.
      days: () =>
        days().occupationPVPStartDate.filter(
          day => day !== days().CrossOccupationPVPOpenTime || !isCrossOpen(),
        ),
      isRed: localDot,
    },
    [CROSS]: { days: () => (isCrossOpen() ? [days().CrossOccupationPVPOpenTime] : []), isRed: crossDot },
  },
  async returned() {
    await playerData.occupationPVPData.fetch();
    overallEventTarget.emit('OccPvPResetTimer');
  },
  restart: () => OccupationPVPHelper.forget(),
});
