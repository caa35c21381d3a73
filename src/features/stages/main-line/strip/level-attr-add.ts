import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';

/** Explains why monsters are stronger for a player who is far ahead. */
export class LevelAttrAdd extends ViewObject {
  title = ref(RichText);
  attrAdd = ref(RichText);
  /** A line for each degree of difficulty. */
  listNode = ref(Node);

  /** In units of 100,000 = 100 %. */
  setAttrAdd(bonus: number): void {
    const { sysLevel } = sysData;
    this.attrAdd.text = `当前您已领先大部分玩家主线进度,敌人将获得属性加成：<color=#9DF464>攻击、防御、生命+${bonus / 1000}%</color>`;
    const name = sysLevel.getDifficultyBonusRef(bonus)?.name ?? '';
    this.title.text = `<b>难度评价：<color=#E08337>${name}</color></b>`;
    for (const [i, line] of this.listNode.children.entries()) {
      const text = line.getComponent(RichText);
      const row = sysLevel.difficultyBonusRef[i];
      line.active = row !== undefined;
      if (text && row) text.text = row.desc;
    }
  }
}
