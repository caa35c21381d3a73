/*
 * Fills skill squares from the pet skill table and hides what has no data. `showPetSkills` spreads
 * a list of skills over a fixed row of squares, and the preview item wraps one square and adds the
 * skill's text. A square remembers the id of the last skill it found, and a tap opens the tips for
 * that id.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** A skill of a pet as a small square. */
export class PetSkillItem extends Component {
  icon = ref(Sprite);
  skillBg = ref(Sprite);
  skillName = ref(Label);
  lv = ref(Label);
  lockBg = ref(Node);
  /** -1 for none. */
  _petSkillId = -1;

  /**
   * Id 0 skips the table lookup and, like an id without a row, just hides the name and returns.
   */
  init(petSkillId: number, level: number, showsName = true, isLocked = false): void {
    const row = petSkillId === 0 ? undefined : sysData.sysPet.getPetSkillRefById(petSkillId);
    this.skillName.node.active = row !== undefined && showsName;
    if (!row) return;
    this._petSkillId = petSkillId;
    this.skillName.text = row.name;
    this.lv.text = `Lv.${level}`;
    this.lockBg.active = isLocked;
    void setSprite(this.icon, DRD.icon.skillicon + row.icon);
    void setSprite(this.skillBg, DRD.icon.skillquality + row.quality);
  }

  setPetSkillName(text: string): void {
    this.skillName.node.active = true;
    this.skillName.text = text;
  }

  onclickSkillDetail(): void {
    // The id is still -1 until `init` has found a row, so a tap before that opens nothing.
    if (this._petSkillId < 0) return;
    viewManage.open(DRD.viewObject.petSkillTips, view => view.setData(this._petSkillId));
  }
}

/** Without their names; cells that are left over are hidden. */
export function showPetSkills(
  cells: readonly PetSkillItem[],
  skills: readonly (readonly [skillId: number, level: number])[],
): void {
  // The cells set the limit: with three cells and two skills the third is hidden, and skills past
  // the last cell are not shown.
  for (const [i, cell] of cells.entries()) {
    const skill = skills[i];
    cell.node.active = skill !== undefined;
    if (skill) cell.init(...skill, false);
  }
}

/** The skill that a pet has from the start, with what it does. */
export class PetSkillPreviewItem extends Component {
  skill = ref(PetSkillItem);
  desc = ref(RichText);

  init(petSkillId: number, level: number): void {
    const row = sysData.sysPet.getPetSkillRefById(petSkillId);
    // Without a row the whole item disappears, the description included.
    this.node.active = row !== undefined;
    this.skill.init(petSkillId, level);
    this.desc.text = row?.text ?? '';
  }
}
