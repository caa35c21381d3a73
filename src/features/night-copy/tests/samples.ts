/*
 * Shows the two night views with made-up data: the levels with tickets and progress, the buffs
 * with an explanation open.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { CopyYyfxBuffView } from '#features/night-copy/copy-yyfx-buff-view';
import type { CopyYyfxView } from '#features/night-copy/copy-yyfx-view';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';

export default {
  'view/home/copy/copy_yyfx/copy_yyfx_view': (view: CopyYyfxView) => {
    own({ 7008: 3 });
    // Has to stand before init, which reads the cleared level to choose one.
    playerData.role._roleData.copyLevel = { [FubenType.yyfx]: 5 };
    view.init();
  },
  'view/home/copy/copy_yyfx/copy_yyfx_buff_view': (view: CopyYyfxBuffView) => {
    view.init();
    // Comes after init, which closes the explanation.
    view.explain('背水一战', '生命较低时，攻击提高，受到的伤害降低，并恢复生命。');
  },
} satisfies Samples;
