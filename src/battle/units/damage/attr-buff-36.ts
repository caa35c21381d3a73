/*
 * Gathers fight time, scaled by the field's speed, while the unit lives, has regeneration and is
 * not paused; each full second leads to one heal.
 */
import { Component } from '#engine/component';
import { reached } from '../../effects/reached';
import type { CObject } from '../c-object';
import { WHOLE } from './fight-attr';

/** Regeneration: heals a unit by its own attributes once a fight second. */
export class AttrBuff36 extends Component {
  cobject: CObject | null = null;
  doTime = 0;

  setCObject(unit: CObject): void {
    this.cobject = unit;
  }

  override update(dt: number): void {
    const unit = this.cobject;
    if (!unit?.valid || !unit.ff || unit.ff.pause || unit.hp <= 0 || unit.attr.rec <= 0) return;
    this.doTime += dt * unit.ff._timeScale;
    if (!reached(this.doTime, 1)) return;
    // What exceeds the second is dropped, not carried over.
    this.doTime = 0;
    this.addHp();
  }

  addHp(): void {
    const unit = this.cobject;
    if (!unit || unit.hp >= unit.attr.fin_hp) return;
    const { fin_hp, rec, add_rec } = unit.attr;
    // With 10,000 health, a `rec` of 1,000 and an `add_rec` of 50,000: 100 * 1.5 = 150.
    unit.addHp(Math.floor((((fin_hp * rec) / WHOLE) * (WHOLE + add_rec)) / WHOLE), 0);
  }
}
