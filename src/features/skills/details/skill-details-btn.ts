/*
 * Decides from level, star, copies in the bag and deployment which buttons of a skill are visible,
 * and passes taps to the callback of the owner. The owner sets skillview and callback and then
 * calls init again after each change, because nothing here follows the player's data.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { _skillitem } from '../grid/buttons';

/** What the player can do with a skill, as far as he has what it takes. */
export class SkillDetailsBtn extends Component {
  upbtn = ref(Node);
  upbtnlock = ref(Node);
  craftbtn = ref(Node);
  craftbtnlock = ref(Node);
  addbtn = ref(Node);
  addbtnlock = ref(Node);
  reducebtn = ref(Node);
  getbtn = ref(Node);
  havelabel = ref(RichText);
  /** Knows which skills are deployed. */
  skillview: { findIdType(id: number): boolean } | null = null;
  callback: ((action: number, row: SkillRow) => Promise<void> | void) | null = null;
  #row: SkillRow | null = null;

  init(row: SkillRow, mode: number): void {
    const { sysSkill } = sysData;
    const { bag, skill } = playerData;
    this.#row = row;
    const level = skill.getSkillLV(row.Id);
    const copies = bag.getAmount(row.item ?? 0);
    const isOwned = level > 0;
    const star = skill.getSkillStar(row.Id);
    // A skill that is not owned never counts as full, so it gets neither a craft nor an upgrade
    // button below.
    const isFull = isOwned && sysSkill.getMaxSkillLv(row.Id, level, star);

    const shown = new Set<Node>();
    // In transfer mode the skill can be neither deployed nor taken down: owning it or having
    // copies gives the locked add button, otherwise the way to get it.
    if (mode === _skillitem.transfer) shown.add(isOwned || copies > 0 ? this.addbtnlock : this.getbtn);
    else if (isOwned) shown.add(this.skillview?.findIdType(row.Id) ? this.reducebtn : this.addbtn);
    else shown.add(copies > 0 ? this.addbtnlock : this.getbtn);

    // A full skill that is no material gets no second button. With enough copies for craftnum the
    // craft button is open, with fewer it is locked.
    if (isFull && sysSkill.isMaterial(row))
      shown.add(copies >= sysSkill.craftnum ? this.craftbtn : this.craftbtnlock);
    else if (isOwned && !isFull) shown.add(skill.getSkillUpLvRed(row.Id) ? this.upbtn : this.upbtnlock);

    const { upbtn, upbtnlock, craftbtn, craftbtnlock, addbtn, addbtnlock, reducebtn, getbtn } = this;
    // Every button is set, also to hidden, so nothing remains from the skill shown before.
    for (const node of [upbtn, upbtnlock, craftbtn, craftbtnlock, addbtn, addbtnlock, reducebtn, getbtn])
      node.active = shown.has(node);

    // Level 0 has the gain of level 1 shown, as a preview.
    const [attr] = sysSkill.findByIdSkillAttr(row.Id, Math.max(level, 1));
    const gain = `基础生命&攻击&防御+${attr ? revealNum(attr.id, attr.num) : '0'}`;
    this.havelabel.text = isFull ? `${gain}<br/>${sysSkill.levelCapText(row.Id, star)}` : gain;
  }

  onclickButton(_event: unknown, action: string): Promise<void> | void {
    // Before the first init there is no row, and a tap does nothing.
    if (this.#row) return this.callback?.(Number(action), this.#row);
  }

  /** Says what is missing. */
  onClickLocked(_event: unknown, reason: string): void {
    viewManage.showTips(reason);
  }
}
