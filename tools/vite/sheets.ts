import { resolveIcon } from '../art/icons';

const HOME = 'home';
/** Fighters, and what flies between them: a fight needs many of them, whatever else shows one. */
export const FIGHTERS = 'fighters';
export const EFFECTS = 'effects';
/** What several features use; small pictures of items are on most screens, large ones on few. */
export const COMMON = 'common';
const PRIZES = 'prizes';

/** In design units: nothing else has room beside such a picture, and few views show more than one. */
const LARGE = 400;
/** Of a landscape in layers, which are seen together. */
const LAYER = /_(far|middle|near)$/;

/** Pages of what the home screen shows, and the fight on it, which may be in any landscape. */
const SEEN_SOON = new RegExp(`^(${HOME}|${FIGHTERS}|${EFFECTS}|scene_\\w+_layers)_\\d+$`);

const FEATURE = /src\/features\/([^/]+)\//;

/** The feature that a file belongs to. */
export const ownerOf = (file: string): string => FEATURE.exec(file)?.[1] ?? COMMON;

export const isSeenSoon = (page: string): boolean => SEEN_SOON.test(page);

/**
 * The graphics card takes whole sheets. So what is seen together lies together: the home screen costs the same
 * whatever else there is, and a view little more than its own feature.
 */
export function sheetOf(picture: string, owners: ReadonlySet<string>, isAtHome: boolean): string {
  const found = resolveIcon(picture);
  const isLarge = picture.startsWith('scene/') && 'picture' in found && found.picture.width > LARGE;
  if (isLarge) return picture.replace(LAYER, '_layers').replaceAll('/', '_');
  if (isAtHome) return HOME;
  for (const ofFights of [EFFECTS, FIGHTERS]) if (owners.has(ofFights)) return ofFights;
  const [owner = COMMON, ...others] = owners;
  if (owner !== COMMON && others.length === 0) return owner;
  return picture.startsWith('big/') ? PRIZES : COMMON;
}
