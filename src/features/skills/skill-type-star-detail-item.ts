import type { SkillStarRow } from '#battle/units/f-skill-data';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { SkillStarItem } from './skill-star-item';

/** A star of a skill with what it brings. */
export class SkillTypeStarDetailItem extends Component {
  starItem = ref(SkillStarItem);
  desc = ref(RichText);
  starLev = 1;
  skill_star = 0;

  /** `star` is the one that the skill has; 0 and 1 stand for its first. */
  setData({ Id, star: step, txt = '' }: SkillStarRow, star: number): void {
    this.skill_star = sysData.sysSkill.shownStar(Id, star);
    this.starLev = step;
    this.starItem.setData(step);
    this.desc.text = txt;
  }
}
