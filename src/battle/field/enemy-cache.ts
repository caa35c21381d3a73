import { resources } from '#engine/bundles';
import type { Prefab } from '#engine/prefab';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';
import { sysData } from '#state/sys-data';
import type { CObject } from '../units/c-object';
import { unitOf } from '../units/fight-unit';
import type { MonsterRow } from './monster-rows';

/** Makes monsters. A model that was loaded once stays at hand, so that later ones come without waiting. */
class EnemyCache {
  readonly #prefabs = new Map<string, Prefab>();

  /** False when the monster's model cannot be had. */
  async loadEnemy(row: MonsterRow, _count = 1): Promise<boolean> {
    const path = pathOf(row);
    if (this.#prefabs.has(path)) return true;
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) {
      CCError(prefab.message);
      return false;
    }
    if (!this.#prefabs.has(path)) {
      prefab.addRef();
      this.#prefabs.set(path, prefab);
    }
    return true;
  }

  /** At once, or nothing when the model has to be loaded first. */
  take(row: MonsterRow): CObject | null {
    const prefab = this.#prefabs.get(pathOf(row));
    if (!prefab) return null;
    const node = instanceOf(prefab);
    const unit = unitOf(node)!;
    unit.monster = row;
    unit.myName = row.name;
    return unit;
  }

  async createMonster(row: MonsterRow): Promise<CObject | null> {
    return (await this.loadEnemy(row)) ? this.take(row) : null;
  }

  /** A creature that a unit calls. */
  createZhw(row: MonsterRow): Promise<CObject | null> {
    return this.createMonster(row);
  }

  /** Ready to join a field; empty when the model cannot be had. */
  async createEnemy(row: MonsterRow, level: number, count: number): Promise<CObject[]> {
    const monsters = sysData.sysMonster;
    if (!monsters || !(await this.loadEnemy(row, count))) return [];
    const attr = monsters.getMonsterAttr(row, level);
    return Array.from({ length: count }, () => {
      const unit = this.take(row)!;
      unit.mid = row.id;
      unit.attr = attr;
      unit.hp = attr.fin_hp;
      return unit;
    });
  }

  freeItem(unit: CObject): void {
    unit.node.destroy();
  }

  /** After a restart, which lets go of all that was loaded. */
  clear(): void {
    for (const prefab of this.#prefabs.values()) prefab.decRef();
    this.#prefabs.clear();
  }
}

const pathOf = (row: MonsterRow): string => `${DRD.monster.path}${row.modle}`;

export const enemyCache = new EnemyCache();
