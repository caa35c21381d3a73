/*
 * Fills the halo views with sample data so that each can be shown without a running game. Most
 * entries first call the function that hands out items and puts a halo record into the shared
 * player data, and only then start the view, which would otherwise find no such state. Others get
 * all they show as arguments.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { CommonGetTopAdvanceView } from '#features/advanced-looks/common-get-top-advance-view';
import type { IllusionSkillView } from '#features/advanced-looks/illusion-skill-view';
import { OwnLooksPage } from '#features/advanced-looks/own-looks-page';
import { haloLooks } from '#features/halos/halo-looks';
import type { HaloTipsMainView } from '#features/halos/others/halo-tips-main-view';
import { HaloEnhanceView } from '#features/halos/screen/halo-enhance-view';
import type { HaloMainView } from '#features/halos/screen/halo-main-view';
import { HaloPage } from '#features/halos/screen/halo-page';
import type { HaloUpgradeSuccess } from '#features/halos/screen/halo-upgrade-success';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';

const halo = {
  n_lv: 43,
  n_exp: 31,
  use_m_id: 202,
  use_id_skill: 202,
  skill_lv: 4,
  lh_1_lv: 21,
  lh_2_lv: 18,
  lh_3_lv: 24,
  adv_info: [
    { id: 201, iLv: 5 },
    { id: 202, iLv: 3 },
  ],
  enhanced_info: [{ id: 101, iLv: 12, iExp: 430 }],
};

/**
 * Handed straight to the tips view, which is why that entry leaves the player data alone. The worn
 * skin, 202, is also an entry of the halo's adv_info.
 */
const details = {
  mount: halo,
  showInfo: { role_type: 3, skins: { [SkinType.mount]: 202, [SkinType.weapon]: 5 } },
};

function grow(): void {
  own({ 186001: 12_345, 186002: 1280, 186003: 4321, 186004: 86, 186103: 1, 30004: 2048 });
  // A copy for each view, so that changes made in one do not leak into the constant and from there
  // into the next.
  playerData.haloData.sHaloData = structuredClone(halo);
}

/** A page, which has come already. */
const page = (node: Node) => {
  grow();
  node.getComponent(HaloPage)!.refresh();
};

export default {
  'view/halo/halo_main'(view: HaloMainView) {
    grow();
    view.initView(0);
  },
  'view/halo/refine_page': page,
  'view/halo/enhance_page'(node: Node) {
    // Chosen before the refresh; 101 is the one look with an entry in enhanced_info, so the page
    // has a level and experience to show.
    node.getComponent(HaloEnhanceView)!.cur_halo = 101;
    page(node);
  },
  'view/looks/own_looks'(node: Node) {
    grow();
    const looks = node.getComponent(OwnLooksPage)!;
    // The page serves several kinds of looks, so it must know its kind before it is initialised.
    looks.kind = haloLooks;
    looks.initView(1);
  },
  'view/haloUpgradeSuccess': (view: HaloUpgradeSuccess) => view.initView(40),
  'view/haloTipsMainView': (view: HaloTipsMainView) => view.initView(202, details),
  'view/illusionSkillView'(view: IllusionSkillView) {
    grow();
    view.initView(haloLooks);
  },
  'view/commonGetAdvTop': (view: CommonGetTopAdvanceView) => view.initView(186_105),
} satisfies Samples;
