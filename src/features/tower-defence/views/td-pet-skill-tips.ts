/*
 * Shows the icon, name, description and quality of a skill in a small view. The skill comes from
 * the tower defence table, while the quality is handed in by the caller and sets the background,
 * the name of the quality and its colour.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { LabelColor } from '#ui/widgets/quality-texts';

export class TDPetSkillTips extends ViewObject {
  bg = ref(Sprite);
  icon = ref(Sprite);
  skillName = ref(Label);
  desc = ref(RichText);
  quality = ref(Label);
  qualityColor = ref(LabelColor);

  setData(skillId: number, quality: number): void {
    const row = sysData.sysTowerDefend.tdSkillConfigMap.get(skillId);
    // An unknown skill leaves the view as it is.
    if (!row) return;
    // The pictures are not waited for, so the texts are there first.
    void setSprite(this.icon, DRD.icon.skillicon + row.icon2);
    void setSprite(this.bg, DRD.icon.skillquality + quality);
    this.skillName.text = row.name;
    this.desc.text = row.name4;
    this.quality.text = sysData.sysEquip.fingColorId(quality)?.name ?? '';
    this.qualityColor.setColor(playerData.equip.getColor(quality));
  }
}
