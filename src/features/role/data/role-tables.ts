/*
 * Builds the table of role levels, in which health, attack and defence grow from their first
 * values along one shared curve.
 */
import type { RoleLevelRow } from '#features/role/sys-hero';
import type { Formulas } from '#tools/tables/formulas';
import { experienceOf, levels, salesOfLevel, strength, tidy } from '#tools/tables/growth';

/** A hero of level 1 with bare hands. */
const FIRST = { hp: 600, atk: 60, def: 6 };

function roleLevelRef(): RoleLevelRow[] {
  // Each value is rounded on its own, so the ratio 100:10:1 holds only roughly.
  return levels().map(level => ({
    level,
    consume: tidy(salesOfLevel(level) * experienceOf(level)),
    hp: Math.round(FIRST.hp * strength(level)),
    atk: Math.round(FIRST.atk * strength(level)),
    def: Math.round(FIRST.def * strength(level)),
  }));
}

export const formulas = { roleLevelRef } satisfies Formulas;
