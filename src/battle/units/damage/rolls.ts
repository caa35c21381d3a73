import { type FightAttr, WHOLE } from './fight-attr';
import type { RandomX } from './random-x';

type Generator = RandomX | null | undefined;

/** One draw of 0 to 100,000, both included: a chance of 0 still succeeds once in 100,001 times. */
export function isSuccess(random: Generator, chance: number): boolean {
  return random ? random.seedRandom(0, WHOLE) <= chance : false;
}

/** Critical hit of a weapon. */
export function isCri(random: Generator, attacker: FightAttr, _defender?: FightAttr): boolean {
  return isSuccess(random, attacker.cri);
}

/** Critical hit of a skill. */
export function isFsCri(random: Generator, attacker: FightAttr, _defender?: FightAttr): boolean {
  return isSuccess(random, attacker.skill_cri);
}

/** Takes no draw against whoever resists more than the attacker can. */
export function isStun(random: Generator, attacker: FightAttr, defender: FightAttr): boolean {
  const chance = attacker.stun - defender.stun_avo;
  return chance >= 0 && isSuccess(random, chance);
}

/** Whether a hit lands; one in five does against any dodge. */
export function isTha(random: Generator, attacker: FightAttr, defender?: FightAttr | null): boolean {
  const chance = WHOLE - ((defender?.doe ?? 0) - attacker.tha);
  return isSuccess(random, Math.max(chance, 20_000));
}

export function isDoubleHit(random: Generator, attacker: FightAttr, defender: FightAttr): boolean {
  return isSuccess(random, attacker.nomal_rat - defender.ignore_beat);
}

/** Whether the second unit strikes back at the first, which has just attacked it. */
export function isCounterHit(random: Generator, attacked: FightAttr, counterAttacker: FightAttr): boolean {
  return isSuccess(random, counterAttacker.counter_rat - attacked.ignore_counter_hurt);
}
