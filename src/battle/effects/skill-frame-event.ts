/*
 * Strikes by position instead of by contact. Each `onHitEvent` passes the living enemies ahead of
 * the owner to `hitEvent`, with a running index that returns to 0 on `last-frame`.
 */
import { CCDebug } from '#startup/cc-log';
import type { CObject } from '../units/c-object';
import { ColliderEvent } from './collider-event';

/** How far before its caster an effect strikes. */
const REACH = 6;

/** An effect that strikes at the marks of its clip, whatever it touches. */
export class SkillFrameEvent extends ColliderEvent {
  skillFrameIndex = 0;

  override start(): void {
    super.start();
    this.animation?.on('last-frame', this.#restart, this);
  }

  protected override listen(): void {}

  #restart = (): void => {
    this.skillFrameIndex = 0;
  };

  onHitEvent(hitBack: number): void {
    const { owner, currentSkill: skill } = this;
    if (!owner?.valid || owner.node.ending || !owner.ff) return;
    CCDebug('技能事件:', `${skill?.__skill.name},${this.skillFrameIndex + 1}`);
    for (const target of this.inTrigger) {
      // Checked again for each target, since an earlier `hitEvent` in this loop may have ended the
      // owner or the target.
      if (!skill || owner.node.ending || target.node.ending) continue;
      this.hitEvent?.(skill, target, this.skillFrameIndex, { hitBack });
    }
    // Counts marks, not hits: it rises even when nobody was in reach.
    this.skillFrameIndex++;
  }

  get inTrigger(): CObject[] {
    const { owner } = this;
    if (!owner?.ff) return [];
    const side = owner.eulerAngles.y > 0 ? 1 : -1;
    return owner.ff.getEnemy(owner).filter(enemy => {
      // Facing left from x 10, an enemy at 7 is 3 ahead and is struck; one at 4 is 6 ahead and is
      // not.
      const ahead = (enemy.node.x - owner.node.x) * side;
      return enemy.hp > 0 && ahead >= 0 && ahead < REACH;
    });
  }

  override onMapBlack(seconds: number): void {
    if (this.owner?.valid) this.owner.ff?.mapBlack(seconds);
  }
}
