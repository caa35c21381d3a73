import { CAI, type Decision, isReady, NOTHING } from './c-ai';
import type { CObject } from './c-object';
import { SkillType } from './casts/f-skill-data';

/** Of monsters: special skills first, then the weapon. */
export class EnemyAI extends CAI {
  override findRightSkill(enemy: CObject): Decision {
    return (
      this.goOn(enemy, this.cobject!.__callNodeScale) ??
      this.chooseActive(enemy, skill => skill.__skill.type === SkillType.special && isReady(skill)) ??
      this.chooseWeapon(enemy, undefined, isReady)
    );
  }
}

/** Of monsters that fight like heroes: active skills first, then the weapon. */
export class RoleEnemyAi extends EnemyAI {
  override findRightSkill(enemy: CObject): Decision {
    if (!this.skills()) return NOTHING;
    return (
      this.goOn(enemy) ?? this.chooseActive(enemy, skill => this.isActive(skill)) ?? this.chooseWeapon(enemy)
    );
  }
}
