import { between, getDis2 } from '#state/utils';
import type { TDHeroCtrl } from '../td-hero-ctrl';
import { type AttrMap, addTo, TDBuff } from './td-buff';

/** Raises two attributes of a pet: [, seconds, key, amount, key, amount]. */
export class TDBuffAttr extends TDBuff {
  readonly attr: AttrMap = new Map();

  override init(hero: TDHeroCtrl, type: number, values: readonly number[]): void {
    super.init(hero, type, values);
    this.time = values[1] ?? -1;
    this.setValues(values);
    hero.flushBuff();
  }

  setValues(values: readonly number[]): void {
    const [, , first = 0, amount = 0, second = 0, other = 0] = values;
    this.attr.clear();
    if (first) this.attr.set(first, amount);
    if (second) this.attr.set(second, other);
  }

  getAttr(map: AttrMap): AttrMap {
    for (const [key, amount] of this.attr) addTo(map, key, amount);
    return map;
  }

  override exit(): void {
    this.heroCtrl?.flushBuff();
  }
}

const Target = { self: 1, all: 2, near: 3 } as const;

/** Attacks may raise attributes for some seconds: of the pet itself, of all, or of those around it. */
export class TDBuff108 extends TDBuff {
  execute(): void {
    if (between(1, 99_999) > (this.values[0] ?? 0)) return;
    for (const hero of this.#targets()) {
      // This one may have to leave within the same frame.
      if (!hero.node.ending) hero.node.addComponent(TDBuffAttr).init(hero, 0, this.values);
    }
  }

  #targets(): TDHeroCtrl[] {
    const hero = this.heroCtrl!;
    const all = hero.gameCtrl.heroGrids.flatMap(({ heroes }) => heroes);
    switch (this.values[6]) {
      case Target.self:
        return [hero];
      case Target.all:
        return all;
      case Target.near:
        return all.filter(({ place }) => getDis2(place, hero.place) <= hero.tdHeroGrid.attackRange2);
      default:
        return [];
    }
  }
}

/** Each attack makes the next ones better, up to a limit. */
export class TDBuff110 extends TDBuff {
  count = 1;
  #buff: TDBuffAttr | null = null;

  execute(): void {
    const hero = this.heroCtrl!;
    if (!this.#buff) {
      this.#buff = hero.node.addComponent(TDBuffAttr);
      this.#buff.init(hero, 0, this.#raised);
      return;
    }
    if (this.count >= (this.values[4] ?? 0)) return;
    this.count++;
    this.#buff.setValues(this.#raised);
    hero.flushBuff();
  }

  get #raised(): number[] {
    const [first = 0, amount = 0, second = 0, other = 0] = this.values;
    return [0, -1, first, amount * this.count, second, other * this.count];
  }
}
