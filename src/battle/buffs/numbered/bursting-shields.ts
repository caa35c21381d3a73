import { IconType } from '../../effects/tip-kinds';
import type { CObject } from '../../units/c-object';
import { calDamage } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import type { Control } from '../control-row';
import { layControl, shieldCaster } from '../derived-buffs';

/** Strikes all enemies of a living caster, and does more to those who outlive it. */
function blast(caster: CObject | null, ratio: number, then: (enemy: CObject) => void): void {
  const ff = caster?.isAlive ? caster.ff : null;
  if (!caster || !ff) return;
  for (const enemy of [...ff.getEnemy(caster)]) {
    if (!enemy.isAlive) continue;
    const damage = calDamage(caster.attr, enemy.attr, ratio / WHOLE, 1, ff);
    enemy.dedHp(damage, IconType.none, 0, caster);
    if (enemy.isAlive) then(enemy);
  }
}

const controls: Record<number, Control> = {
  1: BuffType.xy,
  2: BuffType.ice,
  3: BuffType.cm_debuff,
  4: BuffType.noweapon,
};

/**
 * A shield that bursts when it breaks, or when this buff ends before. Values: share of health, time; control that the
 * blast brings, its time; damage.
 */
export class Buff307 extends Buff {
  /** It has burst. */
  dbBuff = false;

  override exBuff(): void {
    const shield = shieldCaster(this, this.value(0), this.value(1));
    if (shield) shield.shieldCb = () => this.exitBuff();
  }

  override exitBuff(): void {
    if (this.dbBuff) return;
    this.dbBuff = true;
    const control = controls[this.value(2)];
    blast(this.A, this.value(4), enemy => {
      if (control) layControl(this, enemy, control, this.value(3));
    });
  }
}

/**
 * One shield of ice after the other. Values: seconds from one to the next; share of health, time; damage, time of the
 * frost in units of 100,000.
 */
export class Buff308 extends Buff {
  /** Second of the field's clock at which the next one comes. */
  _buffCd = 0;

  override updateBuff(): void {
    const now = this.ff?.getSecond() ?? 0;
    if (now < this._buffCd) return;
    this._buffCd = now + this.value(0);
    const shield = shieldCaster(this, this.value(1), this.value(2));
    if (!shield) return;
    // One that breaks bursts twice: as it breaks, and as it goes.
    shield.shieldCb = () => this.exitBuff();
    shield.shieldExitCb = () => this.exitBuff();
  }

  override exitBuff(): void {
    blast(this.A, this.value(3), enemy => {
      if (!enemy.getBuffByType(BuffType.ice)) layControl(this, enemy, BuffType.ice, this.value(4) / WHOLE);
    });
  }
}
