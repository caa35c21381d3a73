/*
 * Shows a skill and its level on a medallion, and hands the whole row to the callback when it is
 * tapped. Before setData has run, or without a callback, a tap does nothing.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';

/** A skill with its level; grey before it is learnt. */
export class NormalSkillItem extends Component {
  seat = ref(Medallion);
  data: SkillRow | null = null;
  callback: ((skill: SkillRow) => void) | null = null;

  setData(skill: SkillRow, level: number): void {
    this.data = skill;
    this.seat.quality = skill.equipQualityId ?? 0;
    this.seat.locked = level <= 0;
    // A level below 0 is shown as Lv.0.
    this.seat.label.text = `Lv.${Math.max(0, level)}`;
    void setSprite(this.seat.icon, DRD.icon.skillicon + (skill.icon ?? ''));
  }

  onclickButton(): void {
    if (this.data) this.callback?.(this.data);
  }
}
