import type { EquipUpgrade } from '#messages/records/equipment';
import type { Configuration } from '#state/tables/configuration';
import type { AttrPair } from './rows';

/** What a part of the body gives by itself, whatever is worn on it. The server counts it, the client foretells it. */

export type PartTables = Pick<
  Configuration,
  'equipIntensify' | 'equipWashRef' | 'equipConfigRef' | 'gemlvRef' | 'gemSuitRef'
>;

/** What comes with 2 to 5 gems on a part: an attribute, and a share of all that the gems give. */
export interface Resonance {
  count: number;
  attr: AttrPair;
  share: number;
}

export function resonancesOf(part: number, { gemSuitRef, equipConfigRef }: PartTables): Resonance[] {
  const row = gemSuitRef.find(({ refId }) => refId === part);
  if (!row) return [];
  const { suitAdd2, suitAdd3, suitAdd4, suitAdd5 } = equipConfigRef;
  return [
    { count: 2, attr: row.attr, share: suitAdd2 },
    { count: 3, attr: row.attr1, share: suitAdd3 },
    { count: 4, attr: row.attr2, share: suitAdd4 },
    { count: 5, attr: row.attr3, share: suitAdd5 },
  ];
}

/** Of the gems that count: a part that has lost levels may have closed the sockets of others. */
function gemValues({ lv = 0, gems = [] }: EquipUpgrade, tables: PartTables): AttrPair[] {
  const { hole } = tables.equipConfigRef;
  const counted = gems.filter((_, socket) => lv >= (hole[socket] ?? Number.POSITIVE_INFINITY));
  return counted.flatMap(id => {
    const gem = tables.gemlvRef.find(({ refId }) => refId === id);
    return gem ? [gem.attr] : [];
  });
}

/** Nothing with fewer than two gems. */
export function resonanceOf(upgrade: EquipUpgrade, tables: PartTables): AttrPair | undefined {
  const values = gemValues(upgrade, tables);
  const resonance = resonancesOf(upgrade.type ?? 0, tables).find(({ count }) => count === values.length);
  if (!resonance) return undefined;
  const sum = values.reduce((all, [, value]) => all + value, 0);
  return [values.at(-1)![0], Math.round(resonance.attr[1] + sum * resonance.share)];
}

/** Rare entries wake with the first level. */
export function valuesOfPart(upgrade: EquipUpgrade, tables: PartTables): AttrPair[] {
  const { lv = 0, rare = [] } = upgrade;
  const strength = tables.equipIntensify.find(row => row.lv === lv)?.attr ?? [];
  const entries = lv > 0 ? rare.flatMap(index => tables.equipWashRef[index] ?? []) : [];
  const resonance = resonanceOf(upgrade, tables);
  return [
    ...strength,
    ...entries.map(({ attr }) => attr),
    ...gemValues(upgrade, tables),
    ...(resonance ? [resonance] : []),
  ];
}
