import { CCWarn } from '#startup/cc-log';
import { attackOf } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import { type AttrChange, Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { rowValue } from '../skill-buff-row';
import { Buff21001 } from './buff-21001';

/** Heals the caster by a share of the damage, out of what is left to heal. */
function healByDamage(buff: Buff & { maxCure: number }, dealt: number): void {
  const heal = Math.min((dealt * buff.value(2)) / WHOLE, buff.maxCure);
  if (heal <= 0) return;
  buff.maxCure -= heal;
  buff.A?.addHp(heal);
}

/** Values: changes of two attributes, share of the damage that heals, most that it heals as a share of attack, time. */
export class Buff221 extends Buff21001 implements HooksOf<221> {
  maxCure = 0;

  override exBuff(): void {
    this.time = this.value(4);
    if (this.A) this.maxCure = (attackOf(this.A.attr) * this.value(3)) / WHOLE;
    super.exBuff();
  }

  exBuff221(dealt: number): void {
    healByDamage(this, dealt);
  }
}

/** Fight seconds after which the second pair of attributes takes the place of the first. */
const SECOND_PAIR = 20;

/**
 * The row names four attributes and their changes. The giver's values from the third on: share of the damage that
 * heals, most that it heals as a share of attack, seconds for which it does.
 */
export class Buff224 extends Buff implements HooksOf<typeof BuffType.buff224> {
  /** Fight seconds since it came. */
  attrTime = 0;
  maxCure = 0;

  override exBuff(): void {
    if (this.A) this.maxCure = (this.A.attr.fin_atk * this.value(3)) / WHOLE;
    super.exBuff();
  }

  override updateBuff(seconds: number): void {
    this.attrTime += seconds;
  }

  exBuff224(dealt: number): void {
    if (this.attrTime <= this.value(4)) healByDamage(this, dealt);
  }

  override getAttr(): AttrChange | null {
    const row = this.__skillBuff;
    for (const list of ['attr', 'addAttr'] as const) {
      if (row[list].length >= 4) continue;
      CCWarn(`Buff224:${list}配置错误`, row);
      return null;
    }
    const first = this.attrTime < SECOND_PAIR ? 0 : 2;
    return {
      ids: row.attr.slice(first, first + 2),
      values: [rowValue(row, first), rowValue(row, first + 1)],
    };
  }
}
