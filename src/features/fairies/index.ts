// Fairies on an island of tiles, laid by the player, against waves of monsters. On the screen: 精灵之岛; in messages: tactical.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { BUNDLE } from './board/grid-place-helper';
import { currentFight } from './fight/current-fight';
import { TFGameData } from './state/tf-game-data';
import { SysTFGame } from './sys-tf-game';
import { TFGameApi } from './tf-game-api';

/**
 * The requests run one after the other, and the event goes out last, so that whoever redraws the
 * red dot finds both answers. If a request rejects, the event is not sent.
 */
async function fetch(): Promise<void> {
  const { tfGameData } = playerData;
  await tfGameData.requestBasicCopyInfo();
  await tfGameData.requestFightList();
  overallEventTarget.emit('TFUpdateRed');
}

export default feature({
  player: { tfGameData: TFGameData },
  tables: { sysTFGame: SysTFGame },
  requests: { tfGameApi: TFGameApi },
  inPark: { [Functions.TACTICAL_FAIRIES]: { prefab: 'view/fairies/park_entry', at: [228, 384] } },
  dots: { [Functions.TACTICAL_FAIRIES]: () => playerData.tfGameData.getRed() },
  hubModes: {
    [FbId.tfSprite]: {
      reached: () => `第${playerData.tfGameData.chapter}章`,
      rewards: () => {
        // Relies on a row for the player's current chapter; without one, taking the rewards apart
        // throws.
        const { Rewards1, Rewards2, Rewards3 } = sysData.sysTFGame.getChapterRef(
          playerData.tfGameData.chapter,
        )!;
        // The three lists are joined in order and not summed: an item in two of them appears
        // twice.
        return [...Rewards1, ...Rewards2, ...Rewards3];
      },
    },
  },
  opens: {
    [Functions.TACTICAL_FAIRIES]: () =>
      ports.viewManage.loadBundle(BUNDLE, DRD.viewObject.tfInfoMainView, view => view.show()),
  },
  atHome: {
    [Functions.TACTICAL_FAIRIES]: () => {
      // Runs before the requests are sent and does not wait for their answers.
      playerData.tfGameData.initNewElfRecord();
      return fetch();
    },
  },
  // After a lost connection the fight is let go on first, then the saves are repeated, and last
  // the data is fetched anew. The returned promise covers the fetch alone.
  returned: () => {
    currentFight()?.holds.release('connection');
    playerData.tfGameData.saves.repeat();
    return fetch();
  },
});
