/*
 * Prepares samples of the tower's two views with nine floors cleared, so that the tenth comes
 * next. The main view is shown first, and then its floors get players with made-up names and ids.
 */
import type { Samples } from '#debug/samples';
import type { CopyPataView } from '#features/tower/copy-pata-view';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';

const climb = (floors: number) => {
  playerData.role._roleData.copyLevel = { [CopyType.CopyTypeTower]: floors };
};

export default {
  'view/home/copy/copy_pata/copy_pata_view': (view: CopyPataView) => {
    climb(9);
    view.show();
    const names = ['追风少年七号机', '旅人', '雷霆老王'];
    for (const [i, floor] of view.floors.entries())
      floor.setPlayer({ ...playerData.getPlayerShow(), id: i + 1, name: names[i]! });
  },
  'view/home/copy/copy_pata/copy_pata_chapterrewards': () => climb(9),
} satisfies Samples;
