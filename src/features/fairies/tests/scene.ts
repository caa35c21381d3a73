/*
 * Puts a player on the island screen without a server. A seeded random source and a stub that
 * answers each request with an empty OK take the place of luck and network. The ports go in before
 * any view is loaded, and the player data is filled before `beginRun`, so that the run starts from
 * the given lineup and chapter. The promise resolves with the fight manager once the view has been
 * shown.
 */
import { vi } from 'vitest';
import { application } from '#engine/application';
import type { HaloRecord } from '#messages/records/mount';
import { Random } from '#server/random';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { usePorts } from '#state/ports';
import { startPlayer } from '#tests/player-stage';
import { arrived, builtScene } from '#tests/ui-scene';
import { viewManage } from '#ui/views/view-manage';
import { BUNDLE } from '../board/grid-place-helper';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import type { TFMainView } from '../views/tf-main-view';

export interface Player {
  halo?: HaloRecord;
  lineup?: readonly number[];
  seed?: number;
}

/** The screen of a run, before its first wave. The same seed gives the same luck; the server agrees to all. */
export async function startRun(
  chapter: number,
  { halo = { n_lv: 1 }, lineup = [303, 101, 102], seed = 1 }: Player = {},
): Promise<TFFightMgr> {
  const stage = startPlayer({ playerInfo: { playerId: 1, level: 50, roleType: 1 } });
  const manager = await builtScene();
  for (const layer of [manager.layer0, manager.layer1]) layer.setSize(750, 1334);
  usePorts({ ...stage.ports, viewManage: manager });
  const random = new Random(seed);
  application.random = () => random.next();
  vi.spyOn(gameApi, 'request').mockImplementation((async () => ({ code: MsgCode.OK, data: {} })) as never);
  playerData.haloData.sHaloData = halo;
  const { tfGameData } = playerData;
  // The index becomes the position: the default lineup puts 303 at 0, 101 at 1 and 102 at 2.
  tfGameData.haloList = lineup.map((id, pos) => ({ id, pos }));
  tfGameData.copyLevel = chapter;
  tfGameData.beginRun();
  return arrived(
    new Promise<TFFightMgr>(resolve =>
      viewManage.loadWithin(BUNDLE, DRD.viewObject.tfMainView, (view: TFMainView) => {
        const fight = view.getComponent(TFFightMgr)!;
        // The chapter is set before `show`, so the view already finds it when it opens.
        fight.setCurChapter(chapter);
        view.show();
        resolve(fight);
      }),
    ),
  );
}
