import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import type { SkillTagEntry } from '../rows';

/** A word on what a skill is good for, in the colour of a quality. */
export class SkillTag extends Component {
  bg = ref(Sprite);
  sName = ref(Label);

  /** Hidden without a word. */
  setData(tag?: SkillTagEntry): void {
    this.node.active = tag !== undefined;
    if (!tag) return;
    const [text, quality] = tag;
    this.sName.text = text;
    this.bg.color = sysData.sysEquip.fingColorId(Number(quality))?.colour ?? '#ffffff';
  }
}
