/*
 * Fills the views of the summons with fixed data, each under the path of its view, so that they
 * can be shown without making a draw. The helpers are functions because they read sysData or
 * change the player's goods, which has to wait until a sample runs. The list of prizes is plain
 * data and serves both the result view and the reward view.
 */
import { afterMainLine, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { SummonUpgradeView } from '#features/shop/draws/summon-upgrade-view';
import { SKILL_POOL, type SummonNewView } from '#features/summon/summon-new-view';
import type { SummonProbView } from '#features/summon/summon-prob-view';
import type { SummonResultView } from '#features/summon/summon-result-view';
import type { SummonRewardView } from '#features/summon/summon-reward-view';
import type { SummonSysView } from '#features/summon/summon-sys-view';
import type { SummonWishView } from '#features/summon/summon-wish-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

const pool = () => sysData.sysSummon.poolOf(SKILL_POOL)!;
const rich = () => own({ 1006: 1_234_567, 1008: 36, 1010: 4820 });
const wishes = () => sysData.sysSummon.getRewardItemsByRewardId(sysData.sysSummon.wishAreaOf(SKILL_POOL));

/**
 * Pairs of item id and amount become objects: [31_103, 12] turns into itemId 31103 with amount 12.
 */
const won = [
  ...[
    [31_103, 12],
    [21_107, 1],
    [31_101, 20],
    [21_112, 1],
    [31_109, 5],
    [21_104, 1],
  ],
  ...[
    [31_106, 10],
    [31_102, 15],
    [31_108, 8],
    [31_105, 6],
    [1010, 100],
  ],
].map(([itemId = 0, amount = 0]) => ({ itemId, amount }));

export default {
  'view/summon/summon_view': (view: SummonNewView) => {
    rich();
    playerData.summonData.setSummonWishInfo(SKILL_POOL, [21_109]);
    // Goods and wish are set before this call, because init and show run from the callback and
    // should find them.
    afterMainLine(() => {
      view.init();
      view.show();
    });
  },
  'view/summonResultView': (view: SummonResultView) => {
    rich();
    // The cast lets an object with jumpAnima alone take the place of a whole SummonSysView.
    view.init(pool(), 10, { rewards: won }, { jumpAnima: true } as SummonSysView);
  },
  'view/summonRewardView': (view: SummonRewardView) =>
    view.setData(won, false, '', false, pool(), null, true),
  'view/summonWishView': (view: SummonWishView) =>
    view.init(wishes().slice(0, 1), wishes(), pool(), () => {}),
  'view/summonProbView': (view: SummonProbView) => {
    const { sysSummon } = sysData;
    view.init(
      31,
      sysSummon.getProbDataByPool(SKILL_POOL, sysSummon.getCurrTypeActivePool(SKILL_POOL, 0)!, -1),
    );
  },
  'view/SummonUpgradeView': (view: SummonUpgradeView) => view.initData(1, 3),
} satisfies Samples;
