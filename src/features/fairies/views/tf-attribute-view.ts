/*
 * Shows one fairy of a run with its picture, texts and four rows of name and value. setData copies
 * everything out of the given data at once, so later changes appear only when it is called again.
 * The wording for neighbours is a function of its own, which the book uses too.
 */
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { TFSkillType } from '../rows';
import type { TFSpriteData } from '../state/tf-sprite-data';

/**
 * What the number in atk is called for these skills. A skill that isn't listed falls back to 攻击.
 */
const skillNames: { [Skill in TFSkillType]?: string } = {
  [TFSkillType.Skill2]: '护盾',
  [TFSkillType.Skill3]: '产出',
  [TFSkillType.Skill6]: '治疗',
  [TFSkillType.Skill7]: '回能',
};

export class TFAttributeItem extends Component {
  txtName = ref(Label);
  txtAttribute = ref(Label);

  setData(name: string, value: string): void {
    this.txtName.text = name;
    this.txtAttribute.text = value;
  }
}

/** What a fairy of the run is worth. */
export class TFAttributeView extends ViewObject {
  picture = ref(Sprite);
  txtName = ref(Label);
  txtLevel = ref(Label);
  txtDesc = ref(Label);
  txtAdjoin = ref(Label);
  nodeAttri = refs(TFAttributeItem);

  setData(info: TFSpriteData): void {
    const { cfg, level, maxHp, atk } = info;
    void setSprite(this.picture, cfg.modelSkin);
    this.txtName.text = cfg.name;
    this.txtLevel.text = `Lv.${level}`;
    this.txtDesc.text = cfg.desc;
    this.txtAdjoin.text = `相邻的精灵：${adjoinText(cfg.adjoin)}`;
    const rows = [
      ['类型', cfg.typeDesc],
      ['施法速度', cfg.speedDesc],
      ['生命', String(Math.round(maxHp))],
      [skillNames[cfg.skill] ?? '攻击', String(Math.round(atk))],
    ] as const;
    for (const [i, [name, value]] of rows.entries()) this.nodeAttri[i]?.setData(name, value);
  }
}

/** What a fairy gives those beside it. */
export function adjoinText(adjoin: readonly number[]): string {
  const names = ['生命', '施法速度', '攻击'];
  // The index in adjoin picks the name, and a value of 1000 is one percent. [5000, 0, 12000] gives
  // 生命+5% 攻击+12%; zeros are left out, and with nothing to give the text is empty.
  const gifts = adjoin.flatMap((value, i) => (value > 0 ? [`${names[i]}+${value / 1000}%`] : []));
  return gifts.join(' ');
}
