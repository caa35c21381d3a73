/*
 * Builds a player, a scene and the ports, then opens the main view of a run and hands it over once
 * it has arrived. The seeded random source is put in place before the view opens, so that the luck
 * drawn in init follows the seed as well.
 */
import { application } from '#engine/application';
import { Random } from '#server/random';
import { usePorts } from '#state/ports';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';
import { arrived, builtScene } from '#tests/ui-scene';
import type { TDMain } from '../run/td-main';
import { openInRun } from '../views/open';

/** The screen of a run, about to begin. The same seed gives the same luck. */
export async function startRun(chapter: number, { draws = 0, seed = 1 } = {}): Promise<TDMain> {
  const playerInfo = { playerId: 1, level: 50, roleType: 1, copyLevel: { 6: chapter } };
  const stage = startPlayer({ playerInfo });
  const manager = await builtScene();
  for (const layer of [manager.layer0, manager.layer1]) layer.setSize(750, 1334);
  // The ports of the stage are kept, except that views now open in the scene built above.
  usePorts({ ...stage.ports, viewManage: manager });
  const random = new Random(seed);
  application.random = () => random.next();
  return arrived(
    new Promise<TDMain>(resolve =>
      openInRun('towerDefendMainView', view => {
        view.show();
        // Chapters count from 1 and the list from 0: chapter 10 is read at index 9.
        view.init(sysData.sysTowerDefend.tdChapterConfig[chapter - 1]!, draws);
        resolve(view);
      }),
    ),
  );
}
