/*
 * Shows the panel for a player of level 80 who has beaten boss 12: one win is left there today,
 * none at boss 11.
 */
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { WildBossSoloView } from '#features/solo-boss/wild-boss-solo-view';
import { playerData } from '#state/player-data';

export default {
  'view/solo_boss/panel': (node: Node) => {
    playerData.role._roleData.level = 80;
    playerData.soloBossMax = 12;
    playerData.soloBossUseTimes = { 12: 1, 11: 2 };
    node.getComponent(WildBossSoloView)!.init();
  },
} satisfies Samples;
