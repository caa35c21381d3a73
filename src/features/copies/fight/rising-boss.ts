import type { CObject } from '#battle/units/c-object';
import type { CopyHelper } from './copy-fight';

/** What the boss is worth after so many falls. */
export type Strength = (falls: number) => { hp: number; atk: number };

/** A boss that rises again and again, stronger each time, until the time is over: all damage counts. */
export class RisingBoss {
  readonly #battle: CopyHelper;
  readonly #strengthAfter: Strength;
  #boss: CObject | null = null;
  #falls = 0;
  /** Dealt to those that have fallen. */
  #felled = 0;
  #damage = 0;

  constructor(battle: CopyHelper, strengthAfter: Strength) {
    this.#battle = battle;
    this.#strengthAfter = strengthAfter;
    const end = () => {
      if (battle.isSettle) return;
      // The last blows count as well.
      this.#damage = this.damage;
      this.#boss = null;
      battle.settle();
      battle.end();
    };
    battle.copyFightView.timeOverCb = end;
    battle.copyFightView.jumpCb = end;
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
      const { ff, copyFightView: view } = this.#battle;
      ff.bindHpView(boss, view.bossHpView, false);
    };
  }

  #strengthen(boss: CObject): void {
    const { hp, atk } = this.#strengthAfter(this.#falls);
    boss.attr = { ...boss._attr, atk };
    boss.setHealth(hp);
  }
}
