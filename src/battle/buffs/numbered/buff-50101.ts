import { Buff } from '../buff';
import { layAttr } from '../derived-buffs';

/** Strength that may cost the bearer's life. Values: 1 if it does; the third changes the attribute. */
export class Buff50101 extends Buff {
  _buff: Buff | null = null;

  override exBuff(): void {
    super.exBuff();
    this._buff = layAttr(this, this.__skillBuff.attr.slice(0, 1), this.value(2));
  }

  override exitBuff(): void {
    super.exitBuff();
    // Between two fights buffs are taken away without a price.
    if (this.value(0) === 1 && !this.ff?.pause) this.#pay();
    this._buff?.remove();
  }

  #pay(): void {
    const { B: bearer } = this;
    bearer.hp = bearer.lifePerc > 0 ? 1 : 0;
    bearer.flushHp();
    if (bearer.hp === 0) bearer.die(0);
  }
}
