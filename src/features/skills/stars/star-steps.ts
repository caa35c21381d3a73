import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { PetStarItem } from '#ui/widgets/pet-star-item';

interface StarStep {
  txt: string;
  /** From 1 on. */
  lv: number;
  /** Steps that the player has taken. */
  currLv: number;
}

/** A step of what grows by stars: wings, halos and the like. */
abstract class StarStepRow extends Component {
  txt_desc = ref(RichText);
  starInfo = ref(PetStarItem);
  /** Behind the next step. */
  currBg = ref(Node);
  /** Over those after it. */
  lockBg = ref(Node);
  title = ref(Label);

  protected showStep(text: string, star: number, ahead: number, title: string): void {
    this.starInfo.init(star);
    this.txt_desc.text = text;
    this.currBg.active = ahead === 1;
    this.lockBg.active = ahead > 1;
    this.title.text = title;
  }
}

export class SkillStarUpgradeItem extends StarStepRow {
  init({ txt, lv, currLv }: StarStep): void {
    const title = lv === currLv ? '当前效果' : lv === currLv + 1 ? '下一星级效果' : '';
    this.showStep(txt, lv, lv - currLv, title);
  }
}

/** The same from single values, with a title of the caller's. */
export class SkilStarUpgradeItem extends StarStepRow {
  init(text: string, star: number, step: number, currentLevel: number, title = ''): void {
    this.showStep(text, star, step - currentLevel, title);
  }
}

/** What all steps bring. */
export class SkillStarUpgradePreview extends ViewObject {
  skillStarInfoSV = ref(ScrollView);
  skillStarItem = ref(Prefab);
  _xSkillStarInfoSV: XScrollView | null = null;

  init(currLv: number, entries: readonly { txt?: string }[]): void {
    this._xSkillStarInfoSV ??= new XScrollView(this.skillStarInfoSV);
    for (const [i, { txt = '' }] of entries.entries()) {
      const slot = this._xSkillStarInfoSV.add<StarStep>(this.skillStarItem);
      slot.data = { txt, lv: i + 1, currLv };
      slot.initCallback = ({ scrollItem, data }) => {
        scrollItem?.getComponent(SkillStarUpgradeItem)?.init(data);
        slot.fitRow();
      };
    }
  }
}
