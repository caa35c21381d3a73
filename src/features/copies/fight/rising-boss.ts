import type { CObject } from '#battle/units/c-object';
import { calAttr } from '#battle/units/damage/fight-attr';
import type { CopyFight } from './copy-fight';

/** What the boss is worth after so many falls. */
export type Strength = (falls: number) => { hp: number; atk: number };

/** A boss that rises again and again, stronger each time, until the time is over: all damage counts. */
export class RisingBoss {
  readonly #battle: CopyFight;
  readonly #strengthAfter: Strength;
  #boss: CObject | null = null;
  #falls = 0;
  /** Dealt to those that have fallen. */
  #felled = 0;
  #damage = 0;

  constructor(battle: CopyFight, strengthAfter: Strength) {
    this.#battle = battle;
    this.#strengthAfter = strengthAfter;
    const end = () => {
      if (battle.isSettled) return;
      // The last blows count as well.
      this.#damage = this.damage;
      this.#boss = null;
      battle.settle();
      battle.end();
    };
    battle.view.timeOverCb = end;
    battle.view.jumpCb = end;
    battle.ff.finishCallback = end;
  }

  /** All that has been dealt so far; it stays when the fight is over. */
  get damage(): number {
    if (!this.#boss) return this.#damage;
    return this.#felled + this.#boss.attr.fin_hp - Math.max(0, this.#boss.hp);
  }

  meet(boss: CObject): void {
    this.#boss = boss;
    this.#strengthen(boss);
    boss.die = () => {
      this.#falls++;
      this.#felled += boss.attr.fin_hp;
      this.#strengthen(boss);
      const { ff, view } = this.#battle;
      ff.bindHpView(boss, view.bossHpView, false);
    };
  }

  #strengthen(boss: CObject): void {
    Object.assign(boss.attr, this.#strengthAfter(this.#falls));
    calAttr(boss.attr);
    boss.hp = boss.attr.fin_hp;
  }
}
