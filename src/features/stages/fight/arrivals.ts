import { enemyCache } from '#battle/field/enemy-cache';
import type { CObject } from '#battle/units/c-object';
import { calAttr } from '#battle/units/damage/fight-attr';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import type { FightDriver } from './fight-driver';

/** A monster that is still to come. */
export interface Arrival {
  /** Of the monster table. */
  id: number;
  lv: number;
  /** Factor on its health. */
  hpb: number;
}

/** Nothing when there is no such monster. `bonus` is a factor on all that makes it strong. */
export async function createMonster(
  id: number,
  level: number,
  bonus = 1,
  healthFactor = 1,
): Promise<CObject | null> {
  const { sysMonster } = sysData;
  const row = sysMonster.findMonsterById(id);
  const [unit] = row ? await enemyCache.createEnemy(row, level, 1) : [];
  if (!row || !unit) return null;
  const { attr } = unit;
  for (const name of ['atk', 'hp', 'def', 'spd'] as const) attr[name] *= bonus;
  attr.hp *= healthFactor;
  attr.level = level;
  calAttr(attr);
  unit.hp = attr.fin_hp;
  unit.setSkills(sysMonster.getMonsterSkill(row));
  void unit.setBuffs(sysMonster.getBuff(row));
  return unit;
}

interface Ways<Monster> {
  /** Factor on all that makes monsters strong. */
  bonus(): number;
  /** Puts the unit into the field. */
  place(unit: CObject, monster: Monster): void;
  /** A monster cannot be had: the wave would never end. */
  failed(): void;
}

/** Brings the monsters of a wave, one in a frame, until the fight takes another turn. */
export class Arrivals<Monster extends Arrival> {
  __addList: Monster[] = [];

  constructor(
    readonly driver: FightDriver,
    readonly ways: Ways<Monster>,
  ) {}

  bring(monsters: Monster[]): void {
    this.__addList = monsters;
    void this.#bringNext();
  }

  async #bringNext(): Promise<void> {
    const [coming] = this.__addList;
    if (!coming) return;
    const { turns } = this.driver;
    const turn = turns.__patchId;
    const unit = await createMonster(coming.id, coming.lv, this.ways.bonus(), coming.hpb);
    if (!turns.isCurrent(turn)) {
      unit?.node.destroy();
      return;
    }
    this.__addList.shift();
    if (!unit) {
      CCError('刷怪错误:怪物数量为0');
      this.ways.failed();
      return;
    }
    try {
      this.ways.place(unit, coming);
    } catch (error) {
      CCError('怪物添加失败', error);
    }
    this.driver.scheduleOnce(turns.inTurn(() => void this.#bringNext()));
  }
}
