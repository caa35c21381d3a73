import { between, hits } from '#state/utils';
import { share } from '../../run/shares';
import type { TDHeroCtrl } from '../td-hero-ctrl';
import { TDBuff } from './td-buff';

/** Every so many hits one is critical. */
export class TDBuff103 extends TDBuff {
  countHit(): boolean {
    this.overlay++;
    if (this.overlay < (this.values[0] ?? 0)) return false;
    this.overlay = 0;
    return true;
  }

  /** The next hit is. */
  get isDue(): boolean {
    return this.overlay + 1 >= (this.values[0] ?? 0);
  }
}

/** Attacks may bring coins. */
export class TDBuff104 extends TDBuff {
  getCoin(): number {
    const [chance = 0, coins = 0] = this.values;
    return hits(chance) ? coins : 0;
  }
}

/** Summons may bring coins. */
export class TDBuff105 extends TDBuff104 {}

/** Attacks may come with further shots. */
export class TDBuff106 extends TDBuff {
  getResult(): { count: number; damage: number } | undefined {
    const [chance = 0, count = 0, damage = 0] = this.values;
    return between(1, 9999) <= chance ? { count, damage: share(damage) } : undefined;
  }
}

/** Shots go through some monsters. */
export class TDBuff109 extends TDBuff {
  count = 1;

  override init(hero: TDHeroCtrl, type: number, values: readonly number[]): void {
    super.init(hero, type, values);
    this.count = values[0] ?? 1;
  }
}
