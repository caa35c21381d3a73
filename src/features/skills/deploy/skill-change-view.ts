/*
 * Asks what to do with a deployed skill, or confirms that another takes its place. `initView` sets
 * up one of the two layouts, and `onclickButton` carries the decision to the deploy view, which
 * owns the slots and the selection state. Only taking down talks to the server from here, through
 * that view's `send`.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { SkillCardItem } from '../cells/skill-card-item';
import { describe, effectText } from '../upgrade/skill-panel';
import type { SkillFightOnView } from './skill-fight-on-view';

const Type = { deployed: 1, replacement: 2 } as const;

/**
 * Buttons pass these numbers as text, which `onclickButton` converts.
 */
const Button = { takeDown: 1, choose: 2, close: 3, replace: 4 } as const;

/** What shall become of a deployed skill. */
export class SkillChangeView extends ViewObject {
  card1 = ref(SkillCardItem);
  card2 = ref(SkillCardItem);
  arrow = ref(Node);
  title = ref(RichText);
  /** What the skills do. */
  effects = ref(Label);
  btnNode1 = ref(Node);
  btnNode2 = ref(Node);
  type: number = Type.deployed;
  skillId1 = 0;
  skillId2 = 0;
  /** From 1 on. */
  changePos = 0;
  skillFightview: SkillFightOnView | null = null;

  initView(type: number, skillId1: number, view: SkillFightOnView, skillId2 = 0, changePos = 0): void {
    this.type = type;
    this.skillId1 = skillId1;
    this.skillId2 = skillId2;
    this.changePos = changePos;
    this.skillFightview = view;
    const isReplacement = type === Type.replacement;
    // The second card, the arrow and the second button group belong to a replacement alone, which
    // is also the only case that uses `skillId2`.
    for (const node of [this.card2.node, this.arrow, this.btnNode2]) node.active = isReplacement;
    this.btnNode1.active = !isReplacement;
    const [name, other] = [skillId1, skillId2].map(id => sysData.sysSkill.findById(id)?.name ?? '');
    this.title.text = isReplacement
      ? `将技能${name}等级转换给技能${other}？`
      : `是否对上阵技能${name}，进行如下操作？`;
    this.effects.text = isReplacement
      ? `${name}：${effectOf(skillId1)}\n${other}：${effectOf(skillId2)}`
      : effectOf(skillId1);
    showCard(this.card1, skillId1);
    if (isReplacement) showCard(this.card2, skillId2);
  }

  async onclickButton(_event: unknown, data: string): Promise<void> {
    const button = Number(data);
    const { skillFightview: view, skillId1, skillId2, changePos } = this;
    if (button === Button.takeDown) {
      await this.#takeDown();
      return;
    }
    if (button === Button.replace && skillId2 > 0) {
      view?.updateSkillState(0, 0, false);
      void view?.onClickReplaceSkill(skillId2, changePos);
    }
    this.close();
    // Comes after `close`, which ends a running selection when the view shows a replacement.
    if (button === Button.choose) view?.updateSkillState(skillId1, changePos, true);
  }

  async #takeDown(): Promise<void> {
    const { skillFightview: view, skillId1 } = this;
    if (!view) return;
    // Kept from before the wait, so that the skill leaves the group it was sent for even if the
    // current group changes meanwhile.
    const group = playerData.skill.skilldata.skillGroupId;
    view.reduceFightOnSkill(skillId1);
    // The player's data changes only once the server has agreed; otherwise this view stays open.
    if (!(await view.send(view.getUsedSkills()))) return;
    playerData.skill.reduceSkill(group, skillId1);
    // Either view may have been closed during the wait.
    if (view.valid) view.initReduceSkill(skillId1);
    if (this.valid) this.close();
  }

  override close(): void {
    // Leaving a replacement by any button ends the selection, provided the deploy view still
    // exists.
    if (this.type === Type.replacement && this.skillFightview?.valid) {
      this.skillFightview.updateSkillState(0, 0, false);
    }
    super.close();
  }
}

function showCard(card: SkillCardItem, id: number): void {
  const row = sysData.sysSkill.findById(id);
  // An id without a row leaves the card as it was.
  if (row) card.setData(row, [id], false);
}

/** At the level that the player has of it. */
function effectOf(id: number): string {
  const { skill } = playerData;
  const row = sysData.sysSkill.findById(id);
  return row ? describe(row, effectText(id, skill.getSkillLV(id), skill.getSkillStar(id))) : '';
}
