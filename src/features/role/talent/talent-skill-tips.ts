/*
 * Fills a tip window with one skill: icon, quality frame, name, description and quality name.
 * setData looks up the row, and valuesOf works out the two numbers that go into the marks of its
 * text.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setNumScale, setSprite, WHOLE } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { LabelColor } from '#ui/widgets/quality-texts';

/** What a skill does that comes with a career or a talent. */
export class TalentSkillTips extends ViewObject {
  bg = ref(Sprite);
  icon = ref(Sprite);
  txt_name = ref(Label);
  txt_desc = ref(RichText);
  txt_quality = ref(Label);
  qualityColor = ref(LabelColor);

  setData(skillId: number): void {
    const { sysSkill, sysEquip } = sysData;
    const row = sysSkill.getSkillCfg(skillId);
    // An id without a row hides the icon and ends here, so nothing below has to handle a missing
    // row.
    this.icon.node.active = row !== undefined;
    if (!row) return;
    const quality = row.equipQualityId ?? 1;
    void setSprite(this.icon, DRD.icon.skillicon + (row.icon ?? ''));
    void setSprite(this.bg, DRD.icon.skillquality + quality);
    this.txt_name.text = row.name;
    const [now, next] = valuesOf(skillId);
    // A skill without a text gets the fallback, which has no marks and passes through both
    // replacements unchanged.
    this.txt_desc.text = (row.txt ?? '普通攻击').replace('#{1}', now).replace('#{2}', next);
    this.txt_quality.text = sysEquip.fingColorId(quality)?.name ?? '';
    this.qualityColor.setColor(playerData.equip.getColor(quality));
  }
}

/** The effect now, and what the next level makes of it. */
function valuesOf(id: number): [now: string, next: string] {
  const { sysSkill } = sysData;
  const level = playerData.skill.getSkillLV(id);
  const star = playerData.skill.getSkillStar(id);
  const valueAt = (at: number) =>
    setNumScale((sysSkill.findByIdSkilllV(id, at, star)?.effect?.[1] ?? 0) / WHOLE, 0);
  // At the highest level there is no next value: the number stands without a plus and the second
  // mark becomes empty.
  if (level > 0 && sysSkill.getMaxSkillLv(id, level, star)) return [valueAt(level), ''];
  // A skill not learnt yet is described as if at level 1, so level 0 gives the values of levels 1
  // and 2, just as level 1 does.
  const now = Math.max(1, level);
  return [`+${valueAt(now)}`, `(+${valueAt(now + 1)})`];
}
