import type { Node } from '#engine/node';
import { DRD } from '#state/drd';
import { setPrefab } from '#state/utils';

/** From this quality on relics shine. */
const SHINING = 6;

/** Puts the light of a quality under a node, in place of an earlier one. */
export async function loadReliqueEffect(node: Node | null | undefined, quality: number): Promise<void> {
  if (!node || node.ending) return;
  node.active = quality >= SHINING;
  if (node.active) await setPrefab(node, `${DRD.effect.relique}relique_item_effect${quality - 1}`);
}
