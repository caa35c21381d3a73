/*
 * Turns a piece's quality or rarity into the name of a glow and has showGlow put it on a node.
 */
import type { Node } from '#engine/node';
import { showGlow } from '#ui/widgets/glow';
import { TOP_QUALITY } from './sys-holy-equip';

const QUALITY_GLOW = 'shenzhuangtx';
const RARITY_GLOW = 'shenzhuangtx_zi';

/** From quality 5 on. That of the highest quality changes with every third refine level. */
const qualityGlows = ['huang', 'cheng', 'hong', 'feng', 'xuancai1', 'xuancai2', 'xuancai3', 'xuancai4'];
const FIRST_GLOWING = 5;
const LEVELS_A_GLOW = 3;
/** From rarity 2 on. */
const rarityGlows = ['liangzi', 'jizi'];

export function showQualityGlow(node: Node, quality: number, refineLevel = 0): Promise<void> {
  // At the top quality, refine level 7 gives floor(7 / 3) = 2 steps beyond that quality's own
  // glow. The cap below holds higher levels at the last name.
  const steps = quality === TOP_QUALITY ? Math.floor(refineLevel / LEVELS_A_GLOW) : 0;
  const index = Math.min(quality - FIRST_GLOWING + steps, qualityGlows.length - 1);
  return showGlow(node, QUALITY_GLOW, qualityGlows[index]);
}

export function showRarityGlow(node: Node, rarity: number): Promise<void> {
  return showGlow(node, RARITY_GLOW, rarityGlows[rarity - 2]);
}
