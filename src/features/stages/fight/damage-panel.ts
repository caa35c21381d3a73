import type { FF } from '#battle/field/ff';
import { SkillDamagePanel } from '#battle/ui/unit-hud';

/** What adds up the damage of skills makes room, in design units, for what stands at the top of a screen. */
export function lowerDamagePanel({ effectNode }: FF, by: number): void {
  effectNode.getComponentInChildren(SkillDamagePanel)?.node.setPosition(0, -by);
}
