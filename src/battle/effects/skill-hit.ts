import { instantiate, Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { vec3 } from '#engine/vec3';
import { overallEventTarget } from '#state/overall-event-target';
import { SkillDamagePanel } from '../ui/unit-hud';
import type { FSkillData } from '../units/casts/f-skill-data';
import type { SkillHitNews } from '../units/casts/skill-news';
import { HitGo } from './hit-go';
import { placeUnder } from './placing';
import { SkillHitItem } from './skill-hit-item';

/** In a low field the rows end above the heads of the fighters, and the combo stands beside them. */
const Low = { rows: 78, combo: vec3(185, 328) };

/** Adds up what the skills of the own hero do: a row for each skill that has just hit, the last one in front. */
export class SkillHit extends SkillDamagePanel {
  item = ref(Prefab);
  combo = optional(HitGo);
  /** By the ids of the skills. */
  hitItemMap = new Map<number, SkillHitItem>();

  override start(): void {
    overallEventTarget.on('skill_hit', this.hit, this);
  }

  hit(event: SkillHitNews): void {
    const { ff, skillData } = event;
    if (ff !== this.ff || !skillData || skillData.isWeapon) return;
    const { Id } = skillData.__skill;
    const row = this.hitItemMap.get(Id) ?? this.#addRow(Id);
    row.node.siblingIndex = -1;
    row.hit(event);
    this.combo?.hit();
    this.scheduleOnce(() => this.reset());
  }

  override fitLowField(): void {
    this.node.setPosition(0, Low.rows);
    this.combo?.place(Low.combo);
  }

  #addRow(skillId: number): SkillHitItem {
    const node = instantiate(this.item);
    const row = node.getComponent(SkillHitItem)!;
    row.skillHit = this;
    placeUnder(this.node.children[0]!, node);
    this.hitItemMap.set(skillId, row);
    return row;
  }

  reset(): void {
    for (const row of this.hitItemMap.values()) row.reset();
  }

  delete({ __skill }: FSkillData): void {
    this.hitItemMap.delete(__skill.Id);
  }
}
