import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { lengthen } from './control-buffs';

/** Changes the speed of walking. Value: by how much. */
export class MoveBuff extends Buff {
  /** Speed of the bearer without this buff and those that came after it. */
  tempSpeedRef = 1;
  #factor = 1;

  override exBuff(): void {
    this.#factor = (WHOLE + this.value(0)) / WHOLE;
    this.tempSpeedRef = this.B.speedRef;
    this.B.speedRef *= this.#factor;
    if (this.value(0) < 0) lengthen(this);
  }

  /** Those that came later go on from the speed that this one found. Does no harm when called again. */
  override exitBuff(): void {
    const all = this.B.getAllBuffByType(BuffType.move) as MoveBuff[];
    if (!all.includes(this)) return;
    this.#factor = 1;
    let speed = this.tempSpeedRef;
    for (const buff of all.slice(all.indexOf(this))) {
      buff.tempSpeedRef = speed;
      speed *= buff.#factor;
    }
    this.B.speedRef = speed;
  }
}
