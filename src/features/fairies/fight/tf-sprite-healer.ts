/*
 * Turns the shooting fairy into one that heals, by giving the base class another tree, the fairies
 * of the fight as candidates and a reach across the field. The tree calls back into `onAssist`,
 * which passes one heal to the fight and plays sound and animation.
 */
import type { Node } from '#engine/node';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import type { BTree } from '../trees/b-tree';
import { BTreeHealer } from '../trees/trees';
import { currentFight } from './current-fight';
import { TFSprite } from './tf-sprite';

/** Everybody on the island is within its reach. */
const EVERYWHERE = 6000;

export class TFSpriteHealer extends TFSprite {
  protected override makeTree(): BTree {
    return new BTreeHealer();
  }

  protected override get candidates(): readonly Node[] {
    return currentFight()?.getSprites() ?? [];
  }

  protected override get reach(): number {
    return EVERYWHERE;
  }

  /**
   * Takes the first target and ignores further ones; an empty list falls back to the id 0.
   */
  override onAssist(id: number, [targetId = 0]: readonly number[]): void {
    const { type, cfg } = this.getInfo()!;
    const more = TFFightTermMgr.instance.getTermEffect(TFTermEffectId.heal_percent, type, true);
    // Rounded after the bonus: attack 15 with a share of 0.25 is 18.75, so 19 is healed.
    currentFight()?.onHealing(Math.round(this.atk * (1 + more)), id, targetId);
    this.act(cfg.sound);
  }
}
