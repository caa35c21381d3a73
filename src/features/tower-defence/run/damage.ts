import { sysData } from '#state/sys-data';
import { TDBuffAttrKey } from '../heroes/buffs/td-buff';
import type { TDHeroCtrl } from '../heroes/td-hero-ctrl';
import { share } from './shares';
import { run } from './td-game-data';
import { MonsterKind, type TDMonsterCtrl } from './td-monster-ctrl';

const { ATTACK, CRIT_DAMAGE, SKILL_DAMAGE, BOSS_DAMAGE } = TDBuffAttrKey;

/** What each further level of an enhancement adds. */
const A_LEVEL = 0.25;
/** Of a critical hit, before what raises it. */
const CRITICAL = 0.75;

/** The attack of a pet with all that raises it. */
export function attackOf(hero: TDHeroCtrl): number {
  const { pet } = hero;
  const drawn = run()
    .getExtraSummonAttr(pet.quality)
    .reduce((sum, [, value]) => sum + value, 0);
  const level = 1 + A_LEVEL * (run().getLv(pet) - 1);
  return hero.row.atk * level * (1 + share(drawn)) * (1 + share(hero.raised(ATTACK)));
}

/** By how much a lowered defence raises the damage. */
export function openness(lowered: number): number {
  const { A1, A2, Q } = sysData.sysTowerDefend.tdMainConfig;
  return (A1 * lowered) / (A2 * lowered + Q);
}

/** All damage that is dealt in a run. `part` is that of an ordinary attack. */
export function damageOf(hero: TDHeroCtrl, monster: TDMonsterCtrl, part = 1, isSkill = false): number {
  const { Q } = sysData.sysTowerDefend.tdMainConfig;
  const more = (key: number) => 1 + share(hero.raised(key));
  return (
    attackOf(hero) *
    part *
    (hero.isCritical ? 1 + CRITICAL + share(hero.raised(CRIT_DAMAGE)) : 1) *
    (isSkill ? more(SKILL_DAMAGE) : 1) *
    (monster.type === MonsterKind.usual ? 1 : more(BOSS_DAMAGE)) *
    (Q / (Q + monster.defence)) *
    (1 + openness(monster.loweredDefence))
  );
}
