/*
 * Fills the machinery page with a made-up round, and the bag with its items, so that it can be
 * looked at in the middle of play.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { MachineViktorView } from '#features/machinery/machine-viktor-view';
import { showInPanel } from '#features/prize-draws/tests/in-panel';

const MACHINE = 3_600_001;

export default {
  'view/machineViktorView': (page: MachineViktorView) => {
    own({ 112030: 12, 112031: 1280 });
    // Nodes 1 to 5 are researched. Event ids run from 1 to 8 and start again, so node 9 has event
    // 1.
    const nodes = Array.from({ length: 12 }, (_, i) => [i + 1, { nst: i < 5 ? 1 : 0, eId: 1 + (i % 8) }]);
    showInPanel(page, MACHINE, {
      roundInfo: { baseRate: 5, baseScore: 64, mapId: 1, special: 0, eventNode: Object.fromEntries(nodes) },
      giftpack: {},
      areaDay: 1,
    });
  },
} satisfies Samples;
