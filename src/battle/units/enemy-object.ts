import { enemyCache } from '../field/enemy-cache';
import type { FSkillRes } from '../field/f-skill-res';
import { MonsterType } from '../field/monster-rows';
import type { CAI } from './c-ai';
import { CObject } from './c-object';
import { EnemyAI, RoleEnemyAi } from './enemy-ai';
import { StatusType } from './unit-kinds';

/** A monster. */
export class EnemyObject extends CObject {
  /** Effects that the prefab brings along. */
  skillEffect: FSkillRes | null = null;
  commEffect: FSkillRes | null = null;
  /** Items that the main line lets fall where it dies. */
  dropId = 0;
  showBubble = false;

  override makeAI(): CAI | null {
    return this.node.addComponent(this.monster?.monsterType === MonsterType.hero ? RoleEnemyAi : EnemyAI);
  }

  /** Back to the cache when it has lain for a moment. */
  override dieEvent(): void {
    this.scheduleOnce(() => {
      if (this.currentState !== StatusType.dead) return;
      this.disappearEvent?.();
      this.__destroy();
      enemyCache.freeItem(this);
    }, 1);
  }
}
