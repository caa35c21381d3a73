import type { Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';
import type { GuildLevelRow } from '../rows';

/**
 * Days that a guild with most of its places taken needs for each level: two months for all. What two members can donate on
 * their first evening opens the boss.
 */
const days = [0.5, 3, 5, 6, 7, 8, 9, 10, 10];
const LAST = days.length + 1;

/** Experience by which each member helps his guild a day: most give little, some give all they can. */
const A_MEMBER = 22;
/** At first there are only a few of them. */
const FIRST_MEMBERS = 12;

const between = (first: number, last: number, level: number): number =>
  Math.round(first + ((last - first) * (level - 1)) / (LAST - 1));

function row(level: number): GuildLevelRow {
  const membernum = between(20, 50, level);
  const members = level === 1 ? FIRST_MEMBERS : membernum * 0.8;
  return {
    membernum,
    experience: tidy((days[level - 1] ?? days.at(-1)!) * members * A_MEMBER),
    guildBossBox: between(3, 6, level),
    guildBossBoxBig: between(1, 3, level),
    treasureRewardMax: between(8, 16, level),
    maximumHelp: between(0, 9, level),
  };
}

export const formulas = {
  guildLevelRef: () => Array.from({ length: LAST }, (_, i) => row(i + 1)),
} satisfies Formulas;

export const references: References = [
  ['guildParameterRef.DonationConsumption.0', 'itemRef.id'],
  ['guildParameterRef.DonationRewards.0', 'itemRef.id'],
  ['guildParameterRef.GuildHelpRewards.0', 'itemRef.id'],
];
