import { AttrNames } from '#state/public-def/attributes';
import { WHOLE } from '../../units/damage/fight-attr';
import { type AttrChange, Buff } from '../buff';

/** The more health its caster has lost, the less damage he takes. Values: share of health that is a step; gain. */
export class Buff73 extends Buff {
  override getAttr(): AttrChange | null {
    const caster = this.A;
    if (!caster) return null;
    const { fin_hp } = caster.attr;
    // Whole numbers up to the division: a step that is just reached has to count.
    const steps = Math.floor(((fin_hp - caster.hp) * WHOLE) / (fin_hp * this.value(0)));
    return { ids: [AttrNames.all_avo], values: [steps * this.value(1)] };
  }
}
