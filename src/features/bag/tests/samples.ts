/*
 * Fills two views with sample content, so that they can be shown without play.
 */
import { own, rewards } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { BagView } from '#features/bag/bag-view';
import { SysClayjarGetTips } from '#features/bag/sys-clayjar-get-tips';

/** All that the bag shows beside pieces. */
const kept = [
  ...[1004, 1005, 1006, 1007, 1008, 1009, 1050, 1057],
  ...[3001, 3002, 4101, 26_001, 26_002, 26_003, 26_004],
];

export default {
  'view/bag/bag_view': (_: BagView) => {
    // Amounts climb from 1 to 43,046,721 and begin again after nine ids: 3001 gets 9 ** 8, 3002
    // gets 1.
    own(Object.fromEntries(kept.map((id, i) => [id, 9 ** (i % 9)])));
  },
  'view/sys/sys_clayjar_gettips': (node: Node) => node.getComponent(SysClayjarGetTips)!.showMsg(rewards),
} satisfies Samples;
