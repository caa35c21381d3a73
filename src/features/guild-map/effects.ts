import type { OwnMapGuild } from '#messages/records/guild-map';
import { WHOLE } from '#state/utils/number-texts';
import { TechEffect } from './kinds';
import type { MapParameters, TechLevelRow } from './rows';

type Technologies = NonNullable<OwnMapGuild['technologys']>;

/** What a guild's technologies add up to. */
export const effectOf = (rows: readonly TechLevelRow[], levels: Technologies, kind: number): number =>
  rows
    .filter(({ talentTd, lv, effectType }) => effectType?.[0] === kind && levels[talentTd] === lv)
    .reduce((sum, { effectType }) => sum + effectType![1], 0);

/** The same as a factor, for shares. */
export const factorOf = (rows: readonly TechLevelRow[], levels: Technologies, kind: number): number =>
  1 + effectOf(rows, levels, kind) / WHOLE;

export const ACTION_LIMIT = 20;
/** Points that come back at a time, and the minutes that this takes without any technology. */
export const ACTION_STEP = 2;
const ACTION_MINUTES = 30;

/** Limits and rates of a troop, for both sides of the line. */
export const troopRules = (
  { initialMilitaryStrength }: MapParameters,
  rows: readonly TechLevelRow[],
  levels: Technologies,
) => ({
  military: initialMilitaryStrength + effectOf(rows, levels, TechEffect.troops),
  actionMinutes: ACTION_MINUTES - effectOf(rows, levels, TechEffect.action),
  supplies: effectOf(rows, levels, TechEffect.supplies),
});
