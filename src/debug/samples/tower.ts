/*
 * Shows the tower with some floors climbed, and a fight in it. The two views read the climbed
 * level from the role data, while the fight is opened from rules made for 10.
 */
import type { Node } from '#engine/node';
import { openCopyFight } from '#features/copies/fight/copy-fight';
import type { CopyPataView } from '#features/tower/copy-pata-view';
import { towerRules } from '#features/tower/tower-fight';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import type { Samples } from '../samples';

const climb = (floors: number) => {
  // Replaces the whole copyLevel table, so levels of other copy types are gone afterwards.
  playerData.role._roleData.copyLevel = { [CopyType.CopyTypeTower]: floors };
};

export default {
  'view/home/copy/copy_pata/copy_pata_view': (view: CopyPataView) => {
    climb(9);
    view.show();
  },
  'fight/jarFight_pata': async (node: Node) => {
    // The sample's own node is not used: openCopyFight opens the fight by itself.
    node.destroy();
    await openCopyFight(towerRules(10));
    // Keeps the handler pending for 4 more seconds after the fight has opened, so whoever awaits
    // it sees the fight under way.
    await new Promise(done => setTimeout(done, 4000));
  },
  'view/home/copy/copy_pata/copy_pata_chapterrewards': () => climb(9),
} satisfies Samples;
