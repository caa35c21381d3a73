/*
 * Turns the shooting fairy into one that helps: it swaps the tree, the candidates and the reach
 * that the base class asks for. What the tree picks comes back through `onAssist`, where the skill
 * of the row decides between shields, gold and energy. The amount starts from `atk`, which the
 * base class keeps current, and grows by the terms of the run.
 */
import type { Node } from '#engine/node';
import { TFSkillType } from '../rows';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import type { BTree } from '../trees/b-tree';
import { BTreeAssistant } from '../trees/trees';
import { currentFight } from './current-fight';
import { TFSprite } from './tf-sprite';

const EVERYWHERE = 6000;

/** Shields its neighbours, or brings gold or energy. */
export class TFSpriteAssistant extends TFSprite {
  protected override makeTree(): BTree {
    return new BTreeAssistant();
  }

  protected override get candidates(): readonly Node[] {
    // A fairy off the floor has the anchor -1, which also serves when there is no info yet.
    return currentFight()?.getAroundTargets(this.getInfo()?.anchorIndex ?? -1) ?? [];
  }

  protected override get reach(): number {
    return EVERYWHERE;
  }

  override onAssist(id: number, targetIds: readonly number[]): void {
    const fight = currentFight();
    // The info is there by now: `initSprite` builds no tree without it.
    const { type, cfg } = this.getInfo()!;
    const term = (effect: TFTermEffectId, asFraction: boolean) =>
      TFFightTermMgr.instance.getTermEffect(effect, type, asFraction);
    if (cfg.skill === TFSkillType.Skill2) {
      const amount = this.atk * (1 + term(TFTermEffectId.shield_percent, true));
      // The amount is not split; two targets get it in full, one after the other.
      for (const targetId of targetIds) fight?.onAddShield(amount, id, targetId);
    } else if (cfg.skill === TFSkillType.Skill3) {
      // The flat part comes before the share: attack 10, 2 more gold and a share of 0.5 give (10 +
      // 2) * 1.5 = 18.
      const amount = this.atk + term(TFTermEffectId.gold_add, false);
      fight?.onAddGold(amount * (1 + term(TFTermEffectId.gold_percent_pbl, true)), this.muzzle);
    } else if (cfg.skill === TFSkillType.Skill7) {
      fight?.onAddBoots(this.atk * (1 + term(TFTermEffectId.boots_percent, true)), this.muzzle);
    }
    this.act(cfg.sound);
  }
}
