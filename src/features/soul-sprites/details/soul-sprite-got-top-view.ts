/*
 * Fills the celebration of a newly won sprite from its table row: name, model, skill with its
 * text, and gifts, all at the given level.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { skillTextAt } from '#features/skills/skill-text';
import { sysData } from '#state/sys-data';
import { CelebrationView } from '#ui/views/celebration-view';
import { showSprite } from '../cells/show-sprite';
import { SoulSkillItem, showGifts } from '../cells/soul-skill-item';

/** Presents a sprite that the player has won. */
export class SoulSpriteGotTopView extends CelebrationView {
  sName = ref(Label);
  activeSkill = ref(SoulSkillItem);
  content = ref(Node);
  pref_item = ref(Prefab);
  skillDesc = ref(RichText);
  model = ref(Node);

  initView(soulId: number, level: number): void {
    this.hold();
    const row = sysData.sysSoulSprite.getSoulSpriteCfg(soulId);
    // An id without a row stops here, after `hold`, with the skill hidden.
    if (!row) {
      this.activeSkill.node.active = false;
      return;
    }
    this.sName.text = `Lv.${level} ${row.name}`;
    // Qualities count from 1 and the list from 0, so quality 3 takes entry 2; beyond the list the
    // name is white.
    this.sName.color = sysData.sysEquip.color_list[row.quality - 1] ?? '#ffffff';
    // Not awaited, so the texts below appear without waiting for the model.
    void showSprite(this.model, row);
    this.activeSkill.initAcitiveSkill(row.characteristicSkills, 1, level, soulId);
    this.activeSkill.skillName.node.active = false;
    this.skillDesc.text = skillTextAt(row.characteristicSkills, level);
    showGifts(this.content, this.pref_item, row, level);
  }
}
