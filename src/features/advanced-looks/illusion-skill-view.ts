/*
 * Shows the shared skill of a kind at its present level beside what the next level does, and
 * raises it on a tap. initView both opens and redraws the view, reading everything anew from the
 * kind, so it can be called again after a change. A successful raise stores the new level first,
 * then the costs, and then tells the rest of the game.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { ViewObject } from '#ui/views/view-object';
import type { LookKind } from './looks';
import { NormalSkillItem } from './normal-skill-item';

/** Raises the skill that all looks of a kind share. */
export class IllusionSkillView extends ViewObject {
  skillItem = ref(NormalSkillItem);
  skillName = ref(Label);
  curDesc = ref(Label);
  nextDesc = ref(Label);
  /** What the next level does. */
  next = ref(Node);
  btnUpLv = ref(Price);
  /** In place of the button, at the highest level. */
  maxNode = ref(Node);
  kind!: LookKind;

  initView(kind: LookKind): void {
    this.kind = kind;
    const { skillLevel } = kind.owned();
    const now = kind.skillStep(skillLevel);
    const isMax = skillLevel >= kind.topSkillLevel();
    // Below the top, level 3 shows the texts of steps 3 and 4; at the top there is no next step
    // and maxNode takes the place of the button.
    const next = isMax ? undefined : kind.skillStep(skillLevel + 1);
    if (!now) return;
    this.skillItem.setData(now.skill, skillLevel);
    this.skillName.text = now.skill.name;
    this.curDesc.text = skillLevel > 0 ? now.text : '尚未激活';
    this.nextDesc.text = next?.text ?? '';
    this.next.active = next !== undefined;
    this.maxNode.active = isMax;
    this.btnUpLv.node.active = !isMax;
    this.btnUpLv.label.text = skillLevel > 0 ? '升级' : '激活';
    this.btnUpLv.showKnown(now.price);
    showRedPoint(this.btnUpLv.node, kind.canRaiseSkill());
  }

  override refresh(): void {
    this.initView(this.kind);
  }

  async onClickUpLv(): Promise<void> {
    const { kind } = this;
    // The price of going from level 3 to 4 stands in step 3, not in step 4.
    const price = kind.skillStep(kind.owned().skillLevel)?.price;
    if (price && playerData.bag.getAmount(price[0]) < price[1]) {
      showPropSourceView(price[0]);
      return;
    }
    const reply = await kind.raiseSkill();
    if (!reply) return;
    // The level has to be stored before the events go out, since their listeners may read it.
    kind.learnSkill(reply.skill_lv ?? 0);
    void playerData.bag.resultData(reply.costList);
    void audioManage.playOneShot('sound/sound_12');
    playerData.attr.addOrreduce(0);
    overallEventTarget.emit('ChangeBuffEffect');
    overallEventTarget.emit('updateIllusionSkillLv');
    overallEventTarget.emit('UpdateFuncEntranceRed', kind.entrance);
    // The view may have been closed while the answer was on its way.
    if (this.valid) this.initView(kind);
  }
}
