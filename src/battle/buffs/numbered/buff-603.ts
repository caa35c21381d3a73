import { type AttrChange, Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { changeOf } from '../derived-buffs';
import { rowValue } from '../skill-buff-row';

/** Changes two attributes once a skill has been used often enough. The row holds skill, uses, the changes and its time. */
export class Buff603 extends Buff implements HooksOf<603> {
  /** Uses so far. */
  count = 0;

  override exBuff(): void {
    this.time = rowValue(this.__skillBuff, 4);
    super.exBuff();
  }

  addCount(skillId: number): void {
    if (skillId !== rowValue(this.__skillBuff, 0) || this.#isDone) return;
    this.count++;
    if (this.#isDone) this.A?.calBuffsAttr();
  }

  get #isDone(): boolean {
    return this.count >= rowValue(this.__skillBuff, 1);
  }

  override getAttr(): AttrChange | null {
    const row = this.__skillBuff;
    return this.#isDone ? changeOf(this, [rowValue(row, 2), rowValue(row, 3)]) : null;
  }
}
