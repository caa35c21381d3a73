import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { componentClass } from '#engine/registry';
import type { TDHeroCtrl } from '../td-hero-ctrl';

export const TDBuffType = {
  ATTACK_SLOW: 100,
  ATTACK_DEFENCE: 101,
  ATTACK_STUN: 102,
  ATTACK_CRIT: 103,
  ATTACK_SUMMON: 104,
  SUMMON_SUMMON: 105,
  ATTACK_BULLET: 106,
  AURA: 107,
} as const;
export type TDBuffType = (typeof TDBuffType)[keyof typeof TDBuffType];

/** What buffs change. All but the defence are shares in units of 100,000. */
export const TDBuffAttrKey = {
  ATTACK: 1,
  LIFE: 2,
  SPEED: 3,
  DEFENCE: 4,
  CRIT: 5,
  CRIT_DAMAGE: 6,
  SKILL_DAMAGE: 7,
  BOSS_DAMAGE: 8,
  MOVE_SPEED: 9,
} as const;

/** Sums by attribute. */
export type AttrMap = Map<number, number>;

export function addTo(map: AttrMap, key: number, amount: number): void {
  if (key !== 0) map.set(key, (map.get(key) ?? 0) + amount);
}

/** Changes a pet or a monster, for ever or for some seconds of the run. */
export class TDBuff extends Component {
  type = 0;
  values: readonly number[] = [];
  /** Seconds that are left; -1 for ever. */
  time = -1;
  /** That of the pet which has it, or which gave it to a monster. */
  heroCtrl: TDHeroCtrl | null = null;
  overlay = 0;

  init(hero: TDHeroCtrl, type: number, values: readonly number[]): void {
    this.heroCtrl = hero;
    this.type = type;
    this.values = values;
  }

  override update(dt: number): void {
    const game = this.heroCtrl?.gameCtrl;
    if (!game?.valid || game.pause || this.time < 0) return;
    this.time -= dt * game.timeScale;
    if (this.time > 0) return;
    this.time = 0;
    this.exit();
    this.destroy();
  }

  addOverlay(): void {
    this.overlay++;
  }

  exit(): void {}
}

/** Nothing for a type that does not exist. */
export function addBuffTo(
  node: Node,
  hero: TDHeroCtrl,
  type: number,
  values: readonly number[],
): TDBuff | undefined {
  const Kind = componentClass(`TDBuff${type}`) as (new () => TDBuff) | undefined;
  const buff = Kind && node.addComponent(Kind);
  buff?.init(hero, type, values);
  return buff;
}
