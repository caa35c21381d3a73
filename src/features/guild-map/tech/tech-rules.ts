/*
 * Works out whether a technology is open to a guild and words what players read about it.
 * `stateOf` weighs the row's pairs of technology id and level against the guild's levels, while
 * `conditionsOf` puts the same pairs into words without looking at the levels. `effectText` fills
 * the values of two neighbouring levels into the row's text.
 */
import type { OwnMapGuild } from '#messages/records/guild-map';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { GvgTechUpgradeState } from '../kinds';
import type { TechLevelRow, TechRow } from '../rows';

const { LOCK, TASKING_EFFECT } = GvgTechUpgradeState;

type Levels = NonNullable<OwnMapGuild['technologys']>;

const NONE = -1;
/**
 * A first pair that begins with -1 means no condition. An empty list is not the same: `some` then
 * fails, and `every` holds.
 */
const isNone = (pairs: TechRow['fatherNode']): boolean => pairs[0]?.[0] === NONE;

/** One of `GvgTechUpgradeState`. */
export function stateOf({ fatherNode, fatherNodeAlso }: TechRow, levels: Levels): number {
  const isReached = ([id = 0, level = 0]: number[]) => (levels[id] ?? 0) >= level;
  const isOpen =
    (isNone(fatherNode) || fatherNode.some(isReached)) &&
    (isNone(fatherNodeAlso) || fatherNodeAlso.every(isReached));
  return isOpen ? TASKING_EFFECT : LOCK;
}

/** What is still missing for a technology. */
export function conditionsOf({ fatherNode, fatherNodeAlso, mapId }: TechRow): string {
  const phrase = ([id = 0, level = 0]: number[]) =>
    `科技 <color=#ff4031> ${sysData.sysCrossGVG.getTechConfig(id, mapId)?.name ?? ''} </color>达到<color=#ff4031>${level}</color> 级`;
  const oneOf = isNone(fatherNode) ? [] : [fatherNode.map(phrase).join('或 ')];
  const allOf = isNone(fatherNodeAlso) ? [] : fatherNodeAlso.map(phrase);
  return [...oneOf, ...allOf].join(',');
}

function valueText({ attr, effectType, numberType }: TechLevelRow, factor = 1): string {
  if (attr) return revealNum(attr[0], attr[1] * factor);
  const value = (effectType?.[1] ?? 0) * factor;
  return numberType === 1 ? `${value / 1000}%` : String(value);
}

/** Now, and after the next level. */
export function effectText({ id, text }: TechRow, level: number): string {
  const { sysCrossGVG } = sysData;
  const first = sysCrossGVG.getTechLvConfig(id, 1);
  const now = sysCrossGVG.getTechLvConfig(id, level);
  const next = sysCrossGVG.getTechLvConfig(id, level + 1);
  // Where level 0 has no row, the first level's row times 0 gives a zero in the right format, such
  // as 0%.
  const current = now ? valueText(now) : first ? valueText(first, 0) : '';
  const words = text.replace('#{1}', current);
  // After the last level the bracketed parts are cut out, since nothing could fill `#{2}`.
  return next ? words.replace('#{2}', valueText(next)) : words.replace(/\([^)]*\)/g, '');
}
