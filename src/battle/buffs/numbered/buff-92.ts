import { AttrNames } from '#state/public-def/attributes';
import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';

/** Stronger critical hits, and a mark; both last for their own time. Values: that of the mark, the gain. */
export class Buff92 extends Buff {
  override exBuff(): void {
    const mark = [this.value(0)];
    layChild(this, this.A, BuffType.attr, [this.value(1)], { attr: [AttrNames.crd] });
    layChild(this, this.A, BuffType.ct, mark, { addAttr: mark });
  }
}
