import type { BuffData } from '#battle/buffs/buff-data';
import { BuffType } from '#battle/buffs/buff-type';
import { WHOLE } from '#state/utils';

export interface PetPower {
  outInjury: number;
  outAttackSpeed: number;
}

/** What raises the player's own pets; features add theirs. */
export const petBuffs: (() => readonly BuffData[])[] = [];

const DAMAGE = 1;

/** Relics raise pets of some types. Of several relics for the same value the last one counts. */
export function raisedByRelics(
  type: number | undefined,
  injury: number,
  attackSpeed: number,
  buffs: readonly BuffData[],
): PetPower {
  const power = { outInjury: injury, outAttackSpeed: attackSpeed };
  for (const { __skillbuffRef: row, values = [] } of buffs) {
    if (row?.type !== BuffType.cwsx || type === undefined || !row.addAttr.includes(type)) continue;
    row.attr.forEach((raised, i) => {
      const factor = 1 + Number(values[i] ?? 0) / WHOLE;
      if (raised === DAMAGE) power.outInjury = injury * factor;
      else power.outAttackSpeed = attackSpeed * factor;
    });
  }
  return power;
}
