/*
 * Shows the looks of one kind in a scrolling row and the details of the chosen one above its skill
 * and attribute. Subclasses say whose looks these are, who wears them and which cells get a red
 * point; the kind supplies the tables. initView fills the row and then shows one look, while a tap
 * on a cell goes through select to the same inner step. The kind must be set before any of this.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { DRD } from '#state/drd';
import type { ModelLook } from '#state/player/looks';
import { sysData } from '#state/sys-data';
import { revealNum, setSprite } from '#state/utils';
import { ItemCell } from '#ui/kit/item-cell';
import { Plaque } from '#ui/kit/plaque';
import { showRows } from '#ui/kit/row-list';
import { Stars } from '#ui/kit/stars';
import { Stone } from '#ui/kit/stone';
import { LookItem } from './look-item';
import type { Look, LookKind, LookSkill, LooksOwned } from './looks';
import { NormalSkillItem } from './normal-skill-item';

const SCROLL_SECONDS = 0.1;

/** All looks of a kind, of which the chosen one is shown with what it gives. */
export abstract class LookPage extends Component {
  /** Where the chosen look, or a hero who wears it, stands. */
  hero_node = ref(Node);
  stone = ref(Stone);
  /** In place of the stone, for what floats. */
  altar = ref(Node);
  title = ref(Plaque);
  star_list = ref(Stars);
  skill = ref(ItemCell);
  skill_name = ref(Label);
  skill_desc = ref(Label);
  attr_name = ref(Label);
  cur_value = ref(Label);
  next_arrow = ref(Node);
  next_value = ref(Label);
  txt_max = ref(Node);
  scr_view = ref(ScrollView);
  item_prefab = ref(Prefab);
  /** The skill that all looks of the kind share. */
  skillItem = ref(NormalSkillItem);
  skillName = ref(Label);

  /** Whoever shows the page sets it first. */
  kind!: LookKind;
  select_idx = 0;
  /**
   * Id of the look that was drawn last, and 0 before the first.
   */
  #drawn = 0;

  protected abstract owned(): LooksOwned;
  protected abstract wearer(): ModelLook;
  protected abstract isRed(look: Look): boolean;

  /** The chosen look; none in an empty list. */
  protected get look(): Look | undefined {
    return this.kind.looks()[this.select_idx];
  }

  /** The chosen look is at its highest level. */
  protected isHighest(look: Look): boolean {
    return this.owned().levelOf(look.id) >= this.kind.topLevel(look.id);
  }

  /**
   * The row is filled before the look is shown, because marking the chosen cell relies on the
   * index that each cell got here. With an empty list the row stays empty and no look is shown.
   */
  initView(index: number): void {
    this.select_idx = index;
    const owned = this.owned();
    const { floats = false } = this.kind;
    this.altar.active = floats;
    // Stone and altar exclude each other: a kind that floats has the altar, any other has the base
    // and light of the stone.
    for (const node of [this.stone.base.node, this.stone.light]) node.active = !floats;
    showRows(this.scr_view.content, this.item_prefab, this.kind.looks(), LookItem, (item, look, i) => {
      item.show(i, look, owned.levelOf(look.id) > 0, this.isRed(look));
      item.clickCallback = this.select;
    });
    this.#show(index);
    this.updateSpSkill();
  }

  /** Also brings the look into view. */
  select = (index: number): void => {
    // An index outside the list is ignored, so callers may step past either end. Of five looks the
    // one at index 2 scrolls to 2 / 4, the middle; a single look does not scroll, which also
    // avoids dividing by 0.
    const last = this.kind.looks().length - 1;
    if (index < 0 || index > last) return;
    this.#show(index);
    if (last > 0) this.scr_view.scrollToPercentHorizontal(index / last, SCROLL_SECONDS);
  };

  #show(index: number): void {
    const look = this.kind.looks()[index];
    if (!look) return;
    this.select_idx = index;
    this.showLook(look);
    for (const item of this.scr_view.content.getComponentsInChildren(LookItem))
      item.setSelect(item.cur_idx === index);
  }

  /**
   * Without a step for this level the former skill and attribute texts stay as they are.
   * Subclasses extend this with their own buttons.
   */
  protected showLook(look: Look): void {
    const { kind } = this;
    const level = this.owned().levelOf(look.id);
    this.title.label.text = look.name;
    this.title.quality = look.quality;
    // What is won meanwhile brings the page up to date, and must not disturb what moves there.
    if (this.#drawn !== look.id) kind.draw(this.hero_node, look, this.wearer());
    this.#drawn = look.id;
    this.star_list.lit = level;
    const step = kind.stepOf(look.id, level);
    const skill = this.skillAt(look, level);
    if (skill) this.#showSkill(skill);
    if (step) this.#showAttribute(look, level, step.attr);
  }

  /**
   * Others may choose the skill by a different rule; by default it is the one of the present
   * level.
   */
  protected skillAt({ id }: Look, level: number): LookSkill | undefined {
    return this.kind.stepOf(id, level)?.skill;
  }

  #showSkill({ name, text, icon, quality }: LookSkill): void {
    this.skill_name.text = name;
    this.skill_desc.text = text;
    this.skill.quality = quality;
    void setSprite(this.skill.icon, DRD.icon.itemPath + icon);
  }

  /**
   * At level 0 the step already holds what unlocking will give, so the current value is forced to
   * 0% and the value of level 1 stands as the next. At level 3 of 5 the values of 3 and 4 are
   * shown with the arrow between them; at 5 the arrow gives way to txt_max.
   */
  #showAttribute(look: Look, level: number, [id, value]: readonly [number, number]): void {
    const isHighest = this.isHighest(look);
    const next = isHighest ? undefined : this.kind.stepOf(look.id, level + 1)?.attr;
    this.attr_name.text = sysData.sysEquip.attrName(id);
    this.cur_value.text = level === 0 || value <= 0 ? '0%' : revealNum(id, value, true);
    this.next_value.text = next ? revealNum(next[0], next[1], true) : '';
    this.next_arrow.active = !isHighest;
    this.txt_max.active = isHighest;
  }

  updateSpSkill(): void {
    const { skillLevel } = this.owned();
    // A kind without a step at this level hides the shared skill altogether.
    const step = this.kind.skillStep(skillLevel);
    this.skillItem.node.active = step !== undefined;
    if (!step) return;
    this.skillItem.setData(step.skill, skillLevel);
    this.skillName.text = step.skill.name;
  }
}
