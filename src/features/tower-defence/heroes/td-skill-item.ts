/*
 * Paints a skill, looked up by its id, on a card and reports taps by the index given to init. The
 * card never marks itself as selected: its owner answers the tap and calls setSelectState.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { clearTexts } from '#ui/kit/clear-texts';

/** A skill as a card. */
export class TDSkillItem extends Component {
  lv = ref(Label);
  icon = ref(Sprite);
  skillName = ref(Label);
  skillBg = ref(Sprite);
  lockBg = ref(Node);
  selectNode = ref(Node);
  clickCallback: ((index: number) => void) | null = null;
  _petSkillId = -1;
  _index = -1;

  init(skillId: number, level: number, showsName = true, isLocked = false, index = -1): void {
    this._index = index;
    const row = sysData.sysTowerDefend.tdSkillConfigMap.get(skillId);
    // A card that is filled again must not keep its old mark.
    this.selectNode.active = false;
    if (!row) {
      // An unknown id leaves a card without texts, but its index is already set and taps still
      // count.
      clearTexts(this);
      this.skillName.node.active = false;
      return;
    }
    this._petSkillId = skillId;
    this.skillName.node.active = showsName;
    this.skillName.text = row.name;
    this.lv.text = `Lv.${level}`;
    // An icon of '0' means none, and the picture stays as it was.
    if (row.icon2 !== '0') void setSprite(this.icon, DRD.icon.skillicon + row.icon2);
    this.setQuality(row.quality ?? 0);
    this.lockBg.active = isLocked;
  }

  setQuality(quality: number): void {
    // Quality 0 takes the background of quality 1.
    void setSprite(this.skillBg, DRD.icon.skillquality + (quality || 1));
  }

  setPetSkillName(text: string): void {
    this.skillName.text = text;
  }

  setSelectState(isSelected: boolean): void {
    this.selectNode.active = isSelected;
  }

  onclickSelect(): void {
    // With the default index of -1 the card is only for show.
    if (this._index >= 0) this.clickCallback?.(this._index);
  }
}
