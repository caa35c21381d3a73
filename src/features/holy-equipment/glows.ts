import { resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { instanceOf } from '#state/prefab-manage';
import { QualityFrame } from '#ui/widgets/quality-frame';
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
  const steps = quality === TOP_QUALITY ? Math.floor(refineLevel / LEVELS_A_GLOW) : 0;
  const index = Math.min(quality - FIRST_GLOWING + steps, qualityGlows.length - 1);
  return showGlow(node, QUALITY_GLOW, qualityGlows[index]);
}

export function showRarityGlow(node: Node, rarity: number): Promise<void> {
  return showGlow(node, RARITY_GLOW, rarityGlows[rarity - 2]);
}

/** Each node gets a glow once, which then changes or hides. */
async function showGlow(node: Node, name: string, animation: string | undefined): Promise<void> {
  if (node.ending) return;
  const isWanted = beginLoad(node);
  let glow = node.child(name);
  if (!animation) {
    if (glow) glow.active = false;
    return;
  }
  if (!glow) {
    const prefab = await resources.load('prefab', DRD.spine.spineAni + name);
    if (prefab instanceof Error) {
      CCError(prefab.message);
      return;
    }
    if (node.ending || !isWanted()) return;
    glow = instanceOf(prefab);
    glow.name = name;
    node.addChild(glow);
  }
  glow.active = true;
  glow.getComponent(QualityFrame)?.play(animation);
}
