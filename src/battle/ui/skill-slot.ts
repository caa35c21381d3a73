import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { pulse } from '../effects/pulse';
import type { FSkillData } from '../units/casts/f-skill-data';
import { FSkillItem } from './f-skill-view';

/** A skill in the bar of a fight, and how far it has cooled. */
export class SkillSlot extends FSkillItem {
  plate = ref(Sprite);
  /** Of an empty place first, then by quality. */
  plates = refs(SpriteFrame);
  icon = ref(Sprite);
  /** Hides what still has to cool, clockwise. */
  cover = ref(Sprite);
  seconds = ref(Label);
  /** Shown on a skill that the player has called for. */
  chosen = ref(Node);
  lock = ref(Node);
  #skill: FSkillData | null = null;

  setSkill(skill: FSkillData | null): void {
    this.#skill = skill;
    this.icon.node.active = !!skill;
    this.plate.frame = this.plates[skill?.__skill.equipQualityId ?? 0] ?? this.plates[0]!;
    if (skill?.__skill.icon) void setSprite(this.icon, DRD.icon.skillicon + skill.__skill.icon);
    this.#showCooldown(0, 1);
    this.setStatus();
  }

  setStatus(): void {
    const place = this.node.siblingIndex + 1;
    this.lock.active = !this.#skill && sysData.sysSkill?.unlockSkillPos?.(place).type === false;
  }

  override update(): void {
    const skill = this.#skill;
    if (!skill) return;
    const isCooling = this.cover.node.active;
    this.#showCooldown(skill.xtime, skill._xtime);
    if (isCooling && skill.xtime <= 0) pulse(this.node);
    this.chosen.active = skill.auto && !skill.cobject?.ff?.autoSkill;
  }

  #showCooldown(left: number, whole: number): void {
    this.cover.node.active = left > 0;
    this.cover.fillAmount = left / (whole || 1);
    this.seconds.text = left > 0 ? String(Math.ceil(left)) : '';
  }

  /** Where heroes do not cast on their own, the player says what comes next. Nothing that still cools: it would come at once. */
  onclickSkill(): void {
    const skill = this.#skill;
    if (skill && !skill.cobject?.ff?.autoSkill) skill.auto = !skill.auto && skill.xtime <= 0;
  }
}
