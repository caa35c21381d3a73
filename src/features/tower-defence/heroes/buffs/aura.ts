/*
 * Holds two attribute changes, laid out as [mode, key, amount, key, amount], and lets the mode
 * decide whom they reach. In the first three modes it waits to be asked: a caller passes a map,
 * and the getter for that mode adds the pairs to it. In the pulse mode it acts by itself from
 * `lateUpdate` and puts short effects on the monsters around the pet.
 */
import { type AttrMap, addTo, TDBuff, TDBuffAttrKey, TDBuffType } from './td-buff';

const Mode = { grid: 1, enemies: 2, allies: 3, pulse: 4 } as const;

/** Seconds between two pulses, and as long as their effect lasts. */
const PULSE = 0.5;

/** Changes those on the same seat, all pets, all monsters, or the monsters around it. */
export class TDBuff107 extends TDBuff {
  #clock = 0;

  getBuffs1(map: AttrMap): void {
    this.#addFor(Mode.grid, map);
  }

  getBuffs2(map: AttrMap): void {
    this.#addFor(Mode.enemies, map);
  }

  getBuffs3(map: AttrMap): void {
    this.#addFor(Mode.allies, map);
  }

  #addFor(mode: number, map: AttrMap): void {
    if (this.values[0] !== mode) return;
    for (const [key, amount] of this.#pairs) addTo(map, key, amount);
  }

  get #pairs(): [number, number][] {
    const [, first = 0, amount = 0, second = 0, other = 0] = this.values;
    return [
      [first, amount],
      [second, other],
    ];
  }

  override lateUpdate(dt: number): void {
    const { heroCtrl } = this;
    const game = heroCtrl?.gameCtrl;
    if (this.values[0] !== Mode.pulse || !game?.valid || game.pause) return;
    this.#clock += dt * game.timeScale;
    if (this.#clock < PULSE) return;
    this.#clock = 0;
    for (const monster of heroCtrl!.findRoundEnemys()) {
      for (const [key, amount] of this.#pairs) {
        // Only defence and movement speed have an entry here, so other keys, and the 0 of an unset
        // pair, do nothing.
        const type = weakened[key];
        if (type) monster.addBuff(heroCtrl!, type, [0, amount, 1, PULSE]);
      }
    }
  }
}

const weakened: Readonly<Record<number, TDBuffType>> = {
  [TDBuffAttrKey.DEFENCE]: TDBuffType.ATTACK_DEFENCE,
  [TDBuffAttrKey.MOVE_SPEED]: TDBuffType.ATTACK_SLOW,
};
