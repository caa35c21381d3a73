/*
 * Fills a small panel about one skill. The two entrances look up different tables, setData that of
 * pet skills and setData2 that of skills in general, and bring what they find into the same five
 * values for #show. An id without a row leaves the panel as it was.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { skillTextAt } from '#features/skills/skill-text';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { LabelColor } from '#ui/widgets/quality-texts';

/** What a skill of a pet does, or any other skill at some level. */
export class PetSkillTips extends ViewObject {
  icon = ref(Sprite);
  bg = ref(Sprite);
  txt_name = ref(Label);
  txt_desc = ref(RichText);
  txt_quality = ref(Label);
  qualityColor = ref(LabelColor);

  setData(petSkillId: number): void {
    const row = sysData.sysPet.getPetSkillRefById(petSkillId);
    if (row) this.#show(DRD.icon.skillicon + row.icon, 1.3, row.quality, row.name, row.text);
  }

  /** With an item, its picture stands for the skill. */
  setData2(skillId: number, level: number, itemId = 0): void {
    const row = sysData.sysSkill.findById(skillId);
    if (!row) return;
    // A skill may lack an icon or a quality; quality 1 then picks background, name and colour.
    const { icon = '', equipQualityId = 1, name } = row;
    // When an item row is found, just the path and the scale change, from 1.3 to 1.37. Quality,
    // name and text still come from the skill.
    const item = sysData.sysItem.getItemCfg(itemId);
    const desc = skillTextAt(skillId, level);
    if (item) this.#show(DRD.icon.itemPath + item.icon, 1.37, equipQualityId, name, desc);
    else this.#show(DRD.icon.skillicon + icon, 1.3, equipQualityId, name, desc);
  }

  #show(icon: string, scale: number, quality: number, name: string, desc: string): void {
    // The pictures are not waited for, so the texts stand there at once.
    void setSprite(this.icon, icon);
    this.icon.node.setScale(scale);
    void setSprite(this.bg, DRD.icon.skillquality + quality);
    this.txt_name.text = name;
    this.txt_desc.text = desc;
    // A quality that the equipment table doesn't know leaves this text empty.
    this.txt_quality.text = sysData.sysEquip.fingColorId(quality)?.name ?? '';
    this.qualityColor.setColor(playerData.equip.getColor(quality));
  }
}
