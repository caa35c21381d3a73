import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

/** More than any guild fells in an evening. */
const LEVELS = 60;

/** Guilds of the first days come to about the fifteenth, and to the fortieth after months. */
const row = (level: number) => ({
  monsterHp: tidy(200_000 * 1.17 ** (level - 1)),
  monsterAtk: tidy(40 * 1.07 ** (level - 1)),
});

export const formulas = { guildConquersRef: () => levels(LEVELS).map(row) } satisfies Formulas;

export const references: References = [
  ['guildParameterRef.ClashRankAward.0', 'itemRef.id'],
  ['guildParameterRef.ClashPartAward.0', 'itemRef.id'],
  ['guildParameterRef.ClashKillAward.0', 'itemRef.id'],
  ['guildParameterRef.BossBox.0', 'itemRef.id'],
  ['guildParameterRef.BossBoxBig.0', 'itemRef.id'],
];
