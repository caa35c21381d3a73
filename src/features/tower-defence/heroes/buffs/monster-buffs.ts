/*
 * Timed effects that slow, weaken or stun a monster and show it with a prefab on its node. Each
 * `init` sets `time`, which the base class counts down before it calls `exit` and destroys the
 * buff. The first two read their values as [, amount, cap, seconds], while the stun needs only [,
 * seconds].
 */
import type { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import type { TDHeroCtrl } from '../td-hero-ctrl';
import { TDSkillSpineFinish } from '../td-skill-spine-finish';
import { TDBuff } from './td-buff';

/** The effects of the game's controller, in their order. */
const Effect = { slow: 0, defence: 1, stun: 2 } as const;
const ABOVE = 20;

/** Makes monsters slower. Further ones add up. */
export class TDBuff100 extends TDBuff {
  #effect: Node | null = null;

  override init(hero: TDHeroCtrl, type: number, values: readonly number[]): void {
    super.init(hero, type, values);
    this.time = values[3] ?? 0;
    this.#effect = showOn(this, Effect.slow, height => height / 2);
  }

  override addOverlay(): void {
    const [, , cap = 1, seconds = 0] = this.values;
    // The time starts over instead of growing. With a cap of 3 a fourth call leaves the overlay at
    // 3 but still renews the seconds.
    this.overlay = Math.min(this.overlay + 1, cap);
    this.time = seconds;
  }

  getSpeed(): number {
    // The overlay starts at 0, so this gives 0 until `addOverlay` has run once; an amount of 20
    // with two layers gives 40.
    return (this.values[1] ?? 0) * this.overlay;
  }

  override exit(): void {
    this.#effect?.destroy();
  }
}

/** Lowers the defence of monsters. Further ones add up. */
export class TDBuff101 extends TDBuff {
  override init(hero: TDHeroCtrl, type: number, values: readonly number[]): void {
    super.init(hero, type, values);
    this.time = values[3] ?? 0;
    // No field keeps this effect, so the end of the buff does not remove it, unlike the other two.
    showOn(this, Effect.defence, height => height / 2)?.addComponent(TDSkillSpineFinish);
  }

  override addOverlay(): void {
    const [, , cap = 1, seconds = 0] = this.values;
    this.overlay = Math.min(this.overlay + 1, cap);
    this.time = seconds;
  }

  getDefence(): number {
    return (this.values[1] ?? 0) * this.overlay;
  }
}

/** Nobody walks with it. */
export class TDBuff102 extends TDBuff {
  #effect: Node | null = null;

  override init(hero: TDHeroCtrl, type: number, values: readonly number[]): void {
    super.init(hero, type, values);
    this.time = values[1] ?? 0;
    this.#effect = showOn(this, Effect.stun, height => height + ABOVE);
  }

  override addOverlay(): void {
    this.time = this.values[1] ?? 0;
  }

  /** Whether another one would last longer. */
  added(_hero: TDHeroCtrl, values: readonly number[]): boolean {
    return (values[1] ?? 0) > (this.values[1] ?? 0);
  }

  override exit(): void {
    this.#effect?.destroy();
  }
}

/** Whoever has a height is a monster; pets show nothing. */
function showOn({ node, heroCtrl }: TDBuff, effect: number, place: (height: number) => number): Node | null {
  // Found by property and not by class; a height of 0 still counts, as only undefined is turned
  // away below.
  const height = node.components.flatMap(each => ('height' in each ? [each.height as number] : []))[0];
  const prefab = heroCtrl?.gameCtrl.buffPrefab[effect];
  if (height === undefined || !prefab) return null;
  const shown = instantiate(prefab);
  shown.setPosition(0, place(height));
  node.addChild(shown);
  return shown;
}
