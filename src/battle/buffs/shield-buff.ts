import { sysData } from '#state/sys-data';
import { IconType } from '../effects/tip-kinds';
import type { CObject } from '../units/c-object';
import { calDamage } from '../units/damage/damage-formulas';
import { WHOLE } from '../units/damage/fight-attr';
import { Buff } from './buff';
import type { HooksOf } from './buff-hooks';
import { BuffType } from './buff-type';

const OF_HEALTH = 1;
const OF_VALUE = 2;

/** A duration: only damage ends the shield. */
export const UNTIL_USED_UP = -1;

/** Takes damage in the bearer's place. Values: share, kind, duration, and the amount that a share is taken of. */
export class ShieldBuff extends Buff implements HooksOf<typeof BuffType.shield> {
  /** Damage that it still takes. */
  shieldValue = 0;
  /** Damage has used it up. */
  shieldCb: (() => void) | null = null;
  /** It is gone, for whatever reason. */
  shieldExitCb: (() => void) | null = null;

  override init(...args: Parameters<Buff['init']>): void {
    super.init(...args);
    const { shieldType } = this.__skillBuff;
    const whole = shieldType === OF_HEALTH ? this.B.attr.fin_hp : shieldType === OF_VALUE ? this.value(3) : 0;
    this.shieldValue = (whole * this.value(0)) / WHOLE;
    if (this.ff?.fType === 2) this.shieldValue *= sysData.sysHero?.PVPrectify2[1]?.value ?? 1;
    if (this.value(2) !== 0) this.time = this.value(2);
    if (!(this.shieldValue > 0)) this.node.destroy();
    this.B.flushHp();
  }

  override exitBuff(): void {}

  /** Answers what it could not take. */
  dedShield(attacker: CObject | null, damage: number): number {
    // A blow that came back has used it up while the damage was on its way here.
    if (this.node.ending) return damage;
    const rest = damage - this.shieldValue;
    if (rest < 0) {
      this.shieldValue = -rest;
      this.B.flushHp();
      return 0;
    }
    // First of all: a revenge may break a shield that takes revenge in its turn.
    this.node.destroy();
    const revenge = this.B.getBuffByType(BuffType.db);
    if (revenge && attacker && this.ff) {
      const strike = calDamage(this.B.attr, attacker.attr, revenge.value(0) / WHOLE, 1, this.ff);
      attacker.dedHp(strike, IconType.none, 0, this.A);
    }
    this.shieldCb?.();
    return rest;
  }

  override onDestroy(): void {
    if (this.B.valid) this.B.flushHp();
    this.shieldExitCb?.();
  }
}
