import { hpTipsCache } from '../../effects/hp-tips-cache';
import { IconType } from '../../effects/tip-kinds';
import type { CObject } from '../../units/c-object';
import { attackOf } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import type { FightEvent, HooksOf } from '../buff-hooks';
import { CountingBuff } from './skill-bound-buff';

function tear(unit: CObject, damage: number, by: CObject | null): void {
  unit.dedHp(damage, IconType.none, 0, by);
  if (unit.ff?.isWatched) hpTipsCache.showEffect(unit.node, 'fx_buff_20');
}

/** Too much becomes `most`, even where that is below `least`. */
const bounded = (amount: number, most: number, least: number): number =>
  amount > most ? most : Math.max(amount, least);

/**
 * Who brings an event about loses as much as a share of the caster's health. Values: which event, how often, share;
 * at most and at least, as shares of the caster's attack.
 */
export class Buff707 extends CountingBuff implements HooksOf<707> {
  trigger(unit: CObject, event: FightEvent): void {
    const caster = this.A;
    if (!caster || this._tempCount >= this.value(1) || event !== this.value(0)) return;
    this._tempCount++;
    if (!unit.isAlive) return;
    const { fin_hp, fin_atk } = caster.attr;
    const [share, most, least] = [fin_hp * this.value(2), fin_atk * this.value(3), fin_atk * this.value(4)];
    tear(unit, bounded(share, most, least) / WHOLE, caster);
  }
}

/**
 * After so many hits the victim loses a share of its health. Values: hits, share; at most and at least, as shares of
 * the victim's attack.
 */
export class Buff716 extends CountingBuff implements HooksOf<716> {
  trigger(unit: CObject): void {
    if (++this._tempCount < this.value(0)) return;
    const attack = attackOf(unit.attr);
    const share = unit.attr.fin_hp * this.value(1);
    tear(unit, bounded(share, attack * this.value(2), attack * this.value(3)) / WHOLE, this.A);
    this.node.destroy();
  }
}
