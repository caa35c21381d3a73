/*
 * Draws random buffs for the bosses and special monsters of a level. nightRules calls giveBuffs
 * for a unit; the drawn rows stay on the unit as tsbuff, and the fight gets them as BuffData.
 */
import { BuffData } from '#battle/buffs/buff-data';
import { MonsterType } from '#battle/field/monster-rows';
import type { CObject } from '#battle/units/c-object';
import type { CopyBuffRow, CopyLevelRow } from '#features/copies/rows';
import { sysData } from '#state/sys-data';
import { shuffleArray } from '#state/utils';
import { isSpecial } from './waves';

declare module '#features/copies/rows' {
  interface CopyParams {
    /** How many buffs bosses draw from each pool of a level, and other special monsters. */
    NightCopybuffNum1: readonly number[];
    NightCopybuffNum2: readonly number[];
  }
}

export function getRandomBuffByType(monsterType: number, { buff: pools = [] }: CopyLevelRow): CopyBuffRow[] {
  const { copyParamRef } = sysData.sysCopy;
  const isBoss = monsterType === MonsterType.boss;
  if (!isBoss && !isSpecial(monsterType)) return [];
  const counts = isBoss ? copyParamRef.NightCopybuffNum1 : copyParamRef.NightCopybuffNum2;
  // Each count belongs to the pool at the same index: [1, 2] draws one from the first and two from
  // the second. A missing pool gives nothing, a short one all it has.
  return counts.flatMap((count, pool) => {
    const rows = (pools[pool] ?? []).flatMap(id => sysData.sysCopy.getCopyBuffRef(id) ?? []);
    return shuffleArray(rows).slice(0, count);
  });
}

/** Draws those of a monster; its figure shows them. */
export function giveBuffs(unit: CObject, level: CopyLevelRow): BuffData[] {
  const rows = getRandomBuffByType(unit.monster?.monsterType ?? 0, level);
  // Null and not an empty list, which would count as true when nightRules looks at tsbuff to
  // decide on a bag.
  unit.tsbuff = rows.length > 0 ? rows : null;
  return rows.map(({ buff }) => new BuffData(sysData.sysSkill.findBuffById(buff)));
}
