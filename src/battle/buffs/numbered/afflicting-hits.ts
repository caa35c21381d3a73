import type { CObject } from '../../units/c-object';
import { isSuccess } from '../../units/damage/rolls';
import type { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild, ownKey } from '../derived-buffs';
import { createBuffRef } from '../skill-buff-row';
import { QuietBuff } from './quiet-buff';

/** The victims show the pictures of the rows below. The draw comes first: it is made for one who suffers already, too. */
const mayAfflict = (buff: Buff, target: CObject, type: number): boolean =>
  isSuccess(buff.ff?.random, buff.value(0)) && !target.getBuffByType(type);

/** Weapon hits may poison. Values: chance, share of the attack each second, seconds. */
export class Buff67 extends QuietBuff implements HooksOf<67> {
  exLxBuff(target: CObject): void {
    if (!mayAfflict(this, target, BuffType.drug)) return;
    const poison = { ...ownKey(this), addAttr: [this.value(1)], sustainTime: this.value(2) };
    layChild(this, target, BuffType.drug, this.values, poison);
  }
}

/** Critical skills silence. Value: for how long. */
export class Buff68 extends QuietBuff implements HooksOf<68> {
  exCmBuff(target: CObject): void {
    const silence = layChild(this, target, BuffType.cm_debuff, this.values, ownKey(this));
    if (silence) silence.time = this.value(0);
  }
}

/** Weapon hits may freeze. Values: chance, seconds. */
export class Buff75 extends QuietBuff implements HooksOf<75> {
  exBdBuff(target: CObject): void {
    if (!mayAfflict(this, target, BuffType.ice)) return;
    // The victim counts as the caster, so that it cannot turn the frost back.
    const row = { ...createBuffRef(this.__skillBuff, BuffType.ice), ...ownKey(this) };
    const frost = target.addBuff(target, row, []);
    if (frost) frost.time = this.value(1);
  }
}
