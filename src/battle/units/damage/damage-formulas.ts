import { type FightAttr, WHOLE } from './fight-attr';
import type { RandomX } from './random-x';

/** What the formulas need of a fight field. */
export interface Dice {
  readonly random: RandomX;
}

type Formula = (
  attacker: FightAttr | null | undefined,
  defender: FightAttr | null | undefined,
  ratio: number,
  /** Factor on the defender's defence. */
  defence: number,
  field: Dice,
) => number;

/** Attack less defence. An attack that is as good as spent on the defence still does 1 to 2 %, which costs a draw. */
function baseDamage(attacker: FightAttr, defender: FightAttr, defence: number, field: Dice): number {
  const base = attacker.fin_atk - defender.fin_def * defence;
  if (base > 0.02 * attacker.fin_atk) return base;
  return Math.floor((attacker.fin_atk * field.random.seedRandom(100, 200)) / 10_000);
}

/** `base` with what raises and lowers all damage, and the balance of fights between players. */
function finish(base: number, attacker: FightAttr, defender: FightAttr, ratio: number): number {
  const factor = (WHOLE + attacker.all_inc - defender.all_avo) / WHOLE;
  if (factor <= 0) return 0;
  const { PVPrectify } = attacker;
  if (!PVPrectify) return Math.floor(base * factor * ratio);
  const between = (WHOLE + attacker.pvp_add_atk - defender.pvp_avo_atk) / WHOLE;
  return Math.floor((base * factor * between * ratio) / PVPrectify);
}

export const calDamage: Formula = (attacker, defender, ratio, defence, field) => {
  if (!attacker || !defender) return 0;
  return finish(baseDamage(attacker, defender, defence, field), attacker, defender, ratio);
};

type Attack = 'nomal' | 'combo' | 'counter';

/** `usual` stands in for a coefficient of 0 or less. */
const attackDamage =
  (attack: Attack, usual: number): Formula =>
  (attacker, defender, ratio, defence, field) => {
    if (!attacker || !defender) return 0;
    // The draw for low damage comes first, whatever the factors make of it.
    const base = baseDamage(attacker, defender, defence, field);
    const coefficient = attacker[`${attack}_coe`] > 0 ? attacker[`${attack}_coe`] / WHOLE : usual;
    const passed = (WHOLE - defender[`${attack}_avo`]) / WHOLE;
    if (coefficient <= 0 || passed < 0) return 0;
    return finish(base * coefficient * passed, attacker, defender, ratio);
  };

/** Of the weapon. */
export const calDamagePG = attackDamage('nomal', 1);
/** Of the second blow of a double hit. */
export const calDamageLJ = attackDamage('combo', 0);
/** Of a strike back. */
export const calDamageFJ = attackDamage('counter', 0);

const criticalDamage =
  (bonusOf: (attacker: FightAttr, defender: FightAttr) => number): Formula =>
  (attacker, defender, ratio, defence, field) => {
    const damage = calDamage(attacker, defender, ratio, defence, field);
    if (damage <= 0) return damage;
    const bonus = bonusOf(attacker!, defender!);
    return bonus > 0 ? Math.floor((damage * (WHOLE + bonus)) / WHOLE) : damage;
  };

export const calCriDamage = criticalDamage((attacker, defender) => attacker.crd - defender.crd_avo);
/** Of skills. */
export const calCriDamage1 = criticalDamage(
  (attacker, defender) => attacker.skill_crd - defender.skill_crd_avo,
);

/** For what is a share of the attack alone. */
export const attackOf = ({ fin_atk, PVPrectify }: FightAttr): number => fin_atk / (PVPrectify || 1);

/** Keeps a damage between two shares of the attacker's attack; the lower one wins. Not rounded. */
export function checkHpPercentDamage(
  attacker: FightAttr,
  damage: number,
  upper = 2_000_000,
  lower = 300_000,
): number {
  const attack = attackOf(attacker);
  return Math.max(Math.min(damage, attack * (upper / WHOLE)), attack * (lower / WHOLE));
}
