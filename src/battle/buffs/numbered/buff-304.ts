import type { CObject } from '../../units/c-object';
import { WHOLE } from '../../units/damage/fight-attr';
import { type AttrChange, Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { changeOf } from '../derived-buffs';

/**
 * Takes over shares of the attack and defence of the slain. The values hold the shares and, after as many as the row
 * has attributes, from how many.
 */
export class Buff304 extends Buff implements HooksOf<304> {
  buffCount = 0;
  /** Attack and defence won so far. */
  addAttr: [number, number] = [0, 0];

  exBuff304({ attr }: CObject): void {
    if (this.buffCount >= this.value(this.__skillBuff.attr.length)) return;
    this.buffCount++;
    this.addAttr[0] += (attr.fin_atk * this.value(0)) / WHOLE;
    this.addAttr[1] += (attr.fin_def * this.value(1)) / WHOLE;
  }

  override getAttr(): AttrChange {
    return changeOf(this, this.addAttr);
  }
}
