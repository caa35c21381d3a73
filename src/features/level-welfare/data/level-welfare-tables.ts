/*
 * Builds the level rewards by formula, a row for every ten levels, and states that the first part
 * of an award is an item id.
 */
import type { LevelAwardRow } from '#features/level-welfare/sys-level-welfare';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, MAX_LEVEL } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

/**
 * Id 3 stands for level 30 and brings 2 vouchers, as 3 / 2 is rounded up.
 */
const LEVELS_APART = 10;

/** Vouchers, of which each stands for a yuan. */
const LvWelfareAwardRef = (): LevelAwardRow[] =>
  levels(MAX_LEVEL / LEVELS_APART).map(id => ({
    id,
    LV: id * LEVELS_APART,
    award: [ItemIdStatic.ItemIdGoldEx, Math.ceil(id / 2)],
  }));

export const formulas = { LvWelfareAwardRef } satisfies Formulas;

export const references: References = [['LvWelfareAwardRef.award.0', 'itemRef.id']];
