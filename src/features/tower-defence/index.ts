// Pets on round seats against monsters that circle them. On the screen: 异兽守护战; in messages: copyCompanion.

import { feature } from '#state/feature';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { progress } from './run/progress';
import { forgetRuns, sendLateReport } from './run/report';
import { TDGameData } from './run/td-game-data';
import { SysTowerDefend } from './sys-tower-defend';
import { openEntrance } from './views/td-entrance-view';

export default feature({
  tables: { sysTowerDefend: SysTowerDefend },
  hubModes: {
    [FbId.towerDefend]: {
      // Who has won all of it sees no rewards.
      reached: () => (progress.rewards.length > 0 ? `第${progress.chapter}关` : '已全部通关'),
      rewards: () => progress.rewards,
    },
  },
  opens: { [Functions.TOWER_DEFENCE]: openEntrance },
  async returned() {
    const field = TDGameData.instance?.tdGameCtrl;
    field?.holds.release('connection');
    const screen = field?.tdMain;
    // A run under way tells of both when it ends.
    if (!screen?.valid || screen.tdGameUICtrl._showTDGameResult) await sendLateReport();
  },
  restart: forgetRuns,
});
