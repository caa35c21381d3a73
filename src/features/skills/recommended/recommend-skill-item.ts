/*
 * Shows one skill by its id, grey while the player's level in it is 0, and opens its details on a
 * tap.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** A skill with its name; a tap tells what it does. */
export class RecommendSkillItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  nameLabel = ref(Label);
  #id = 0;

  setData(id: number): void {
    const row = sysData.sysSkill.findById(id);
    // Stored before the row is looked up: after an unknown id the pictures stay as they were, but
    // a tap finds no row and opens nothing.
    this.#id = id;
    if (!row) return;
    void setSprite(this.bg, `${DRD.icon.skillquality}${row.equipQualityId ?? 1}`);
    void setSprite(this.icon, DRD.icon.skillicon + row.icon);
    this.icon.grey = playerData.skill.getSkillLV(id) === 0;
    this.nameLabel.text = row.name;
  }

  set showName(isShown: boolean) {
    this.nameLabel.node.active = isShown;
  }

  onclickButton(): void {
    const row = sysData.sysSkill.findById(this.#id);
    if (!row) return;
    // Passes level 1 and star 1 whatever the player has, with this skill as the only one of its
    // entry.
    viewManage.open(DRD.viewObject.skillDetails, view => view.init(row, [row.Id], 1, 1));
  }
}
