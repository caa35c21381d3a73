/*
 * Gives the two abyss views something to show. The main view gets a made-up state with the current
 * player's own look.
 */
import type { Samples } from '#debug/samples';
import type { CopyAbyssRankView } from '#features/abyss/copy-abyss-rank-view';
import type { CopyAbyssView } from '#features/abyss/copy-abyss-view';
import { playerData } from '#state/player-data';

export default {
  'view/copyAbyssView': (view: CopyAbyssView) => {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    const info = {
      selfDamage: 12_345,
      selfRank: 3,
      totalDamage: 40_000,
      enterTimes: 2,
      bosGets: [1],
      firstInfo: { id: 7, name: '星野旅人', role_type: roleType, skins: equipSkinSet },
    };
    // Stored before the view starts, so that whatever reads the shared state finds the same
    // numbers.
    playerData.copyData.copyAbyssData = info;
    view.initView(info);
  },
  'view/copyAbyssRankView': (view: CopyAbyssRankView) => view.show(),
} satisfies Samples;
