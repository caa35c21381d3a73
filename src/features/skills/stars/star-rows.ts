import type { SkillStarRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { SkillStarItem } from '../cells/skill-star-item';

const bold = (text = '') => `<b>${text}</b>`;

/** A star of a skill and what it brings. */
abstract class StarRow extends Component {
  starItem = ref(SkillStarItem);
  desc = ref(RichText);
  starLev = 1;

  protected showStar(star: number, text: string): void {
    this.starLev = star;
    this.starItem.setData(star);
    this.desc.text = text;
  }
}

/** In the list of all stars of a skill, with those that it has ticked off. */
export class SkillStarDetailItem extends StarRow {
  gou = ref(Node);
  /** A veil over stars still to come. */
  mask = ref(Node);
  txtAttr = ref(RichText);
  /** Shines on a star that has just been won. */
  unlockEffect = ref(Node);
  /** The star brings an effect of a new kind. */
  newNode = ref(Node);
  height = 0;
  /** A tap lists the stars of `showList`. */
  isPreview = false;
  showList: readonly SkillStarRow[] = [];
  isPlayed = false;
  skill_star = 0;

  setData(row: SkillStarRow, star: number, isUnlocked = false): void {
    const { sysSkill } = sysData;
    this.skill_star = sysSkill.shownStar(row.Id, star);
    this.showStar(row.star, bold(row.txt));
    this.gou.active = this.skill_star >= row.star;
    this.mask.active = this.skill_star < row.star;
    this.newNode.active = sysSkill.isFirstType(row.Id, row.star);
    const isNews = isUnlocked && !this.isPlayed && this.skill_star === row.star;
    this.unlockEffect.active = isNews;
    this.isPlayed ||= isNews;
    const [attr] = sysSkill.findSkillStarAttr(row.Id, row.star);
    const gain = attr ? revealNum(attr.id, attr.num) : '0';
    this.txtAttr.text = bold(`拥有属性：基础生命&攻击&防御<color=#6fc26c>+${gain}</color>`);
    this.height = this.node.height;
  }

  setData2(row: SkillStarRow, star: number, showList: readonly SkillStarRow[]): void {
    this.isPreview = true;
    this.setData(row, star);
    this.showList = showList;
    this.newNode.active = false;
  }

  onClickBtn(): void {
    if (!this.isPreview || this.showList.length === 0) return;
    viewManage.shortLoad(DRD.viewObject.skillDetailsTips, view => {
      view.show();
      view.initView(this.showList, this.skill_star);
    });
  }
}

/** Of a skill that is being presented. */
export class SkillTypeStarDetailItem extends StarRow {
  skill_star = 0;

  setData({ Id, star: step, txt = '' }: SkillStarRow, star: number): void {
    this.skill_star = sysData.sysSkill.shownStar(Id, star);
    this.showStar(step, txt);
  }
}

/** With a word on stars that are still locked. */
export class StarDetailItem extends StarRow {
  txtLock = ref(Label);

  setData(row: SkillStarRow, star: number): void {
    this.showStar(row.star, bold(row.txt));
    this.txtLock.node.active = sysData.sysSkill.shownStar(row.Id, star) < row.star;
  }

  setData2(star: number, text: string): void {
    this.showStar(star, bold(text));
    this.txtLock.node.active = false;
  }
}

export class StarEffectDetailItem extends StarRow {
  setData(star: number, text: string): void {
    this.showStar(star, bold(text));
  }
}
