import { factorOf } from '#features/guild-map/effects';
import { Tactic, TechEffect } from '#features/guild-map/kinds';
import type { World } from '#server/feature';
import { strengthsOf } from '#server/people/strength';
import { luckOf, type Random } from '#server/random';
import { tables } from '#server/tables';
import {
  allianceOf,
  type Clash,
  cityOf,
  militaryOf,
  type Realm,
  recovered,
  setMilitary,
  tacticIn,
} from './realm';

/** How much stronger heroes can make a troop, or weaker. */
const RANGE = [0.6, 1.7] as const;
/** Share of the weaker side that the stronger one loses, too. */
const TOLL = 0.7;
/** Troops of each guard. */
const GUARD = 15;
/** By which drums raise an attack. */
const COURAGE = 1.2;
/** Fights that are remembered. */
const REMEMBERED = 300;

/** What is left of both. */
export function meet(
  [ours, theirs]: readonly [number, number],
  strength: number,
  luck: Random,
): [number, number] {
  const [weak, strong] = RANGE;
  const factor = Math.min(strong, Math.max(weak, Math.sqrt(strength))) * (0.9 + 0.2 * luck.next());
  const worth = ours * factor;
  return worth >= theirs
    ? [Math.max(1, Math.round(ours - (TOLL * theirs) / factor)), 0]
    : [0, Math.max(1, Math.round(theirs - TOLL * worth))];
}

export const techFactor = (realm: Realm, gid: number, kind: number): number =>
  factorOf(tables.crossGVGTechnologyLevelRef, allianceOf(realm, gid).technologys, kind);

interface Fighter {
  id: number;
  gid: number;
}

/** What is left of a troop, with those whom healers have saved after a victory. */
const healed = (realm: Realm, { gid }: Fighter, came: number, left: number): number =>
  left && left + Math.round((came - left) * (techFactor(realm, gid, TechEffect.losses) - 1));

const attackFactor = (realm: Realm, gid: number, at: number): number =>
  techFactor(realm, gid, TechEffect.attack) ** 2 *
  (tacticIn(allianceOf(realm, gid), Tactic.courage, at) ? COURAGE ** 2 : 1);

/** Two troops meet; it is remembered for players. */
export function clash(
  world: World,
  realm: Realm,
  cityId: number,
  fighters: readonly [Fighter, Fighter],
  at: number,
): boolean {
  const [attacker, defender] = fighters;
  for (const { id } of fighters) if (realm.troops[id]) recovered(realm, realm.troops[id], at);
  const came: Clash['came'] = [militaryOf(realm, attacker.id), militaryOf(realm, defender.id)];
  const [ours, theirs] = strengthsOf(world, [attacker.id, defender.id]);
  const attack = ours! * attackFactor(realm, attacker.gid, at);
  const defence = theirs! * techFactor(realm, defender.gid, TechEffect.defence) ** 2;
  const luck = luckOf('map clash', attacker.id, defender.id, at);
  const [oursLeft, theirsLeft] = meet(came, attack / Math.max(1, defence), luck);
  const left: Clash['left'] = [
    healed(realm, attacker, came[0], oursLeft),
    healed(realm, defender, came[1], theirsLeft),
  ];
  setMilitary(realm, attacker.id, left[0]);
  setMilitary(realm, defender.id, left[1]);
  remember(realm, { cityId, dt: at, ids: [attacker.id, defender.id], came, left });
  return left[0] > 0;
}

function remember(realm: Realm, fight: Clash): void {
  if (!fight.ids.some(id => realm.troops[id])) return;
  realm.clashes = [fight, ...realm.clashes].slice(0, REMEMBERED);
}

/** Against the guards, one after the other. Answers whether all are gone. */
export function fightGuards(realm: Realm, cityId: number, fighter: Fighter, at: number): boolean {
  const { id, gid } = fighter;
  const city = cityOf(realm, cityId);
  if (city.guard === 0) return true;
  const strength = city.gid ? techFactor(realm, city.gid, TechEffect.guards) : 1;
  const came: Clash['came'] = [militaryOf(realm, id), Math.round(city.guard * GUARD * strength)];
  const luck = luckOf('map guards', id, cityId, at);
  const left = meet(came, techFactor(realm, gid, TechEffect.attack) ** 2, luck);
  left[0] = healed(realm, fighter, came[0], left[0]);
  setMilitary(realm, id, left[0]);
  city.guard = Math.ceil(left[1] / (GUARD * strength));
  remember(realm, { cityId, dt: at, ids: [id, 0], came, left });
  return left[0] > 0;
}
