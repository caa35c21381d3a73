/*
 * Works out what a piece of equipment is worth at a level: its attributes, a rare value and the
 * items it sells for. Attributes follow the ratio of two rows of the role level table, while rare
 * values and sale prices grow by an even share of WHOLE for each level above the first. The
 * functions keep no state and take their tables as arguments.
 */
import { AttrNames } from '#state/public-def/attributes';
import type { Configuration } from '#state/tables/configuration';
import { WHOLE } from '#state/utils/number-texts';
import type { AttrPair, EquipRow } from './rows';

/** How values of equipment rise with its level. The server rolls pieces by it, the client shows prices. */

type LevelTables = Pick<Configuration, 'roleLevelRef' | 'equipConfigRef'>;

/** In step with the hero's own attack. */
function strength({ roleLevelRef }: LevelTables, level: number): number {
  // Row 0 is level 1, so level 1 gives 1. With atk 50 there and 120 at level 5, the factor is 2.4.
  // A level outside the table gives 0, which empties attack, health and defence.
  return (roleLevelRef[level - 1]?.atk ?? 0) / (roleLevelRef[0]?.atk ?? 1);
}

export function baseValues(row: EquipRow, level: number, tables: LevelTables): AttrPair[] {
  const { atk = 0, hp = 0, def = 0, spd = 0 } = row;
  const factor = strength(tables, level);
  const values: AttrPair[] = [
    [AttrNames.atk, atk * factor],
    [AttrNames.hp, hp * factor],
    [AttrNames.def, def * factor],
    [AttrNames.spd, spd],
  ];
  // Speed stays flat over the levels. Attributes that come to 0 are left out, so callers can't
  // count on four pairs or fixed places.
  return values.filter(([, value]) => value > 0);
}

export function rareValue(value: number, level: number, { equipConfigRef }: LevelTables): number {
  return value * (1 + ((level - 1) * equipConfigRef.rareGrowth) / WHOLE);
}

export function salePrice(
  row: EquipRow,
  level: number,
  { equipConfigRef }: Pick<LevelTables, 'equipConfigRef'>,
) {
  // Linear, not compounded: level 11 adds ten shares of the growth. Each amount is rounded on its
  // own, after the multiplication.
  const factor = 1 + ((level - 1) * equipConfigRef.sellGrowth) / WHOLE;
  return row.sell.map(([itemId, amount]) => [itemId, Math.round(amount * factor)] as const);
}
