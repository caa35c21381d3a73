import { attrNameOf } from '#state/public-def/attributes';
import { type AttrRecord, calAttr, getInitAttr, WHOLE } from '#state/utils';

/** The attributes of a unit. Ratios, chances and bonuses are whole numbers of 100,000 = 100 %. */
export interface FightAttr extends AttrRecord {
  /** Divides damage between players; absent or 0 in other fights. */
  PVPrectify?: number;
  /** 1 sword, 2 magic, 3 gun; 0 or absent for all others. */
  roleCareerRfid?: number;
  roleType?: number;
  name?: string;
  level?: number;
  icon?: string;
  monsterAtkId?: number;
  monsterSkillIist?: number[];
}

export { calAttr, getInitAttr, WHOLE };

/** Adds a server's attributes, which come by their ids. Final values among them stay until the next `calAttr`. */
export function converMapToAttr(record: FightAttr, attrs: Readonly<Record<string, number>>): void {
  for (const [key, value] of Object.entries(attrs)) {
    const name = attrNameOf(Number.parseInt(key, 10));
    if (name) record[name] = (record[name] ?? 0) + value;
  }
}

/**
 * Adds up what is a number; any other value comes from the first record that has one, so that the columns of a
 * monster's row ride along.
 */
export function sumAttr(...records: object[]): FightAttr | undefined {
  if (records.length === 0) return undefined;
  const sum = getInitAttr() as Record<string, unknown>;
  for (const record of records) {
    for (const [name, value] of Object.entries(record)) {
      const before = sum[name];
      if (value === undefined) continue;
      if (!before) sum[name] = value;
      else if (typeof before === 'number' && typeof value === 'number') sum[name] = before + value;
    }
  }
  return sum as unknown as FightAttr;
}
