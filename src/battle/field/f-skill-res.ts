import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';

/** The effects that belong to one skill. It stands on no field: units take copies of what it holds. */
export class FSkillRes extends Component {
  skillId = 0;
  /** What it was made from, kept loaded as long as the set is in use. */
  prefab: Prefab | null = null;

  /** The effect itself, or the shot. */
  specialEffects: Prefab | null = null;
  hitEffects: Prefab | null = null;
  arrayEffects: Prefab | null = null;
  burstEffects: Prefab | null = null;
  weaponEffects: Prefab | null = null;
  /** For the eye alone. */
  wasteEffects: Prefab | null = null;
  grenadeEffects: Prefab | null = null;
  /** Where a shot or a grenade bursts. */
  bombEffects: Prefab | null = null;

  getEffect(): Node | null {
    return copyOf(this.specialEffects);
  }

  getHit(): Node | null {
    return copyOf(this.hitEffects);
  }

  getArray(): Node | null {
    return copyOf(this.arrayEffects);
  }

  getBurst(): Node | null {
    return copyOf(this.burstEffects);
  }

  getWeaponEffects(): Node | null {
    return copyOf(this.weaponEffects);
  }

  getWaste(): Node | null {
    return copyOf(this.wasteEffects);
  }

  getGrenadeEffect(): Node | null {
    return copyOf(this.grenadeEffects);
  }

  getBombEffects(): Node | null {
    return copyOf(this.bombEffects);
  }

  clear(): void {}
}

const copyOf = (prefab: Prefab | null) => prefab && instantiate(prefab);
