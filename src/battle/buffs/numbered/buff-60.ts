import { AttrNames } from '#state/public-def/attributes';
import { type AttrChange, Buff } from '../buff';

/** More health and faster steps, whatever its row names. Values: of each how much; the last is its time. */
export class Buff60 extends Buff {
  override exBuff(): void {
    this.time = this.value(this.values.length - 1);
    super.exBuff();
  }

  override getAttr(): AttrChange {
    return {
      ids: [AttrNames.hp_bonus, AttrNames.spd_mv_bonus1],
      values: [this.value(0), this.value(1)],
    };
  }
}
