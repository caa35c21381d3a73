/*
 * Fills a panel with what the tables say of a sprite at a level: name, quality, model, skill,
 * gifts and attributes. The views around it call `show` again whenever the sprite or its level
 * changes, and the texts and values are set anew each time. An id without a row empties the panel
 * through `#showNothing`.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { skillTextAt } from '#features/skills/skill-text';
import { sysData } from '#state/sys-data';
import { hideSprite, showSprite } from '../cells/show-sprite';
import { SoulAttrItem } from '../cells/soul-attr-item';
import { SoulSkillItem, showGifts } from '../cells/soul-skill-item';
import { SoulSpriteQualityName } from '../sys-soul-sprite';

/** On light ground. */
const GIFT = '#543222';

/** All that there is to know of a sprite at a level. */
export class SpriteDetails extends Component {
  sName = ref(Label);
  quality = ref(Label);
  model = ref(Node);
  activeSkill = ref(SoulSkillItem);
  skillDesc = ref(RichText);
  content = ref(Node);
  pref_item = ref(Prefab);
  attr_items = refs(SoulAttrItem);
  /**
   * The sprite whose model was last asked for; 0 stands for none.
   */
  #soulId = 0;

  /** With the values of the next level, if wanted. */
  show(soulId: number, level: number, showsNext = false): void {
    const { sysSoulSprite, sysEquip } = sysData;
    const row = sysSoulSprite.getSoulSpriteCfg(soulId);
    if (!row) {
      this.#showNothing();
      return;
    }
    const colour = sysEquip.fingColorId(row.quality)?.colour ?? GIFT;
    this.sName.text = `Lv.${level} ${row.name}`;
    this.quality.text = SoulSpriteQualityName[row.quality - 1] ?? '';
    this.sName.color = colour;
    this.quality.color = colour;
    // A new level of the same sprite keeps the model that is there and does not load it again.
    if (soulId !== this.#soulId) void showSprite(this.model, row);
    this.#soulId = soulId;
    this.activeSkill.initAcitiveSkill(row.characteristicSkills, 1, level, soulId);
    this.activeSkill.skillName.node.active = false;
    this.skillDesc.text = skillTextAt(row.characteristicSkills, level);
    showGifts(this.content, this.pref_item, row, level, GIFT);
    // Attributes hang on quality and level, not on the single sprite. Past the highest level there
    // is no row, so the next values are simply missing.
    const now = sysSoulSprite.getSoulSpriteLvCfg(row.quality, level)?.magicList ?? [];
    const next = showsNext ? (sysSoulSprite.getSoulSpriteLvCfg(row.quality, level + 1)?.magicList ?? []) : [];
    for (const [i, item] of this.attr_items.entries()) {
      // Values go to the items by position: with two pairs and four items, the last two are
      // hidden.
      const pair = now[i];
      item.node.active = pair !== undefined;
      if (pair) item.init(pair, next[i], !showsNext);
    }
  }

  /** Cards in the chat can name sprites that there are not. */
  #showNothing(): void {
    hideSprite(this.model);
    // Forgotten along with the hidden model; otherwise showing the same sprite next would skip
    // loading it.
    this.#soulId = 0;
    for (const { node } of [this.activeSkill, ...this.attr_items]) node.active = false;
    for (const gift of this.content.children) gift.active = false;
  }
}
