import { Buff } from '../buff';
import { layAttr } from '../derived-buffs';
import { rowValue } from '../skill-buff-row';

/** Changes each attribute of its row by a buff of its own. */
export class AttrZhBuff extends Buff {
  buffs: Buff[] = [];

  override exBuff(): void {
    const row = this.__skillBuff;
    this.buffs = row.attr.flatMap((id, i) => layAttr(this, [id], rowValue(row, i)) ?? []);
    super.exBuff();
  }

  override exitBuff(): void {
    for (const buff of this.buffs) buff.remove();
    super.exitBuff();
  }
}
