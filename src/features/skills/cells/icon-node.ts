/*
 * Shows one or two skill pictures on a node and passes taps to a callback. `showSkills` looks up
 * the icons, loads them and hands them to `setSprite`, which picks the layout by their number.
 */
import type { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { sysData } from '#state/sys-data';
import { getSpriteFrame } from '#state/utils';

/** The picture of a skill, or the two of skills that share a place. */
export class IconNode extends Component {
  /**
   * Used for a single picture; a pair takes `icon2` and `icon3`.
   */
  icon1 = ref(Sprite);
  icon2 = ref(Sprite);
  icon3 = ref(Sprite);
  idlist: readonly number[] = [];
  callback: (() => void) | null = null;

  setSprite(ids: readonly number[], frames: readonly SpriteFrame[], callback: (() => void) | null): void {
    this.callback = callback;
    this.idlist = ids;
    const [first, second] = frames;
    if (!first || frames.length > 2) {
      CCError('参数错误');
      return;
    }
    const isPair = second !== undefined;
    this.icon1.node.active = !isPair;
    this.icon2.node.active = isPair;
    this.icon3.node.active = isPair;
    if (isPair) {
      this.icon2.frame = first;
      this.icon3.frame = second;
    } else this.icon1.frame = first;
  }

  /** Loads the pictures first; when one is missing, what the node shows stays. */
  async showSkills(ids: readonly number[], callback: (() => void) | null = null): Promise<void> {
    // A later call for the same node makes this load unwanted, so a slow old one cannot replace
    // newer pictures.
    const isWanted = beginLoad(this.node);
    const icons = ids.map(id => sysData.sysSkill.findById(id)?.icon ?? '');
    const frames = await Promise.all(icons.map(icon => getSpriteFrame(DRD.icon.skillicon + icon)));
    const loaded = frames.filter(frame => frame !== undefined);
    // The node may be gone after the wait. The counts must match, or a pair with one missing
    // picture would appear as a single skill.
    if (this.valid && isWanted() && loaded.length === ids.length) this.setSprite(ids, loaded, callback);
  }

  onclickButton(): void {
    this.callback?.();
  }
}
