import type { AttrPair } from '#features/equipment/rows';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { CollectionData } from '../collection-data';
import type { CollectionRow, CollectionStarRow } from '../rows';

/** A card as the views show it. */
export interface CardEntry {
  config: CollectionRow;
  /** Not unlocked yet. */
  lock: boolean;
  lv: number;
  star: number;
  /** The treasure of the player himself, not of another one whom he looks at. */
  isOwn: boolean;
}

export const entryOf = (config: CollectionRow, holder: CollectionData): CardEntry => ({
  config,
  lock: holder.checkCollectionIsLock(config.id),
  lv: holder.getCollectionLevel(config.id),
  star: holder.getCollectionStar(config.id),
  isOwn: holder === playerData.collectionData,
});

/** The cards of a quality. */
export interface CardSection {
  quality: number;
  list: CardEntry[];
}

/** The best quality first. */
export function sectionsOf(entries: readonly CardEntry[]): CardSection[] {
  const sections = new Map<number, CardSection>();
  for (const entry of entries) {
    const { quality } = entry.config;
    const section = sections.get(quality) ?? { quality, list: [] };
    sections.set(quality, section);
    section.list.push(entry);
  }
  return [...sections.values()].sort((a, b) => b.quality - a.quality);
}

export const qualityName = (quality: number): string => sysData.sysEquip.fingColorId(quality)?.name ?? '';

/** Such as "史诗 (4/6)". */
export function titleOf({ quality, list }: CardSection): string {
  return `${qualityName(quality)} (${list.filter(({ lock }) => !lock).length}/${list.length})`;
}

export const bold = (text: string): string => `<b>${text}</b>`;
export const gain = (text: string): string => `(<color=#659737>+${text}</color>)`;

/** A line for each attribute; with a next row also what that one adds. */
export function attrLines(pairs: readonly AttrPair[] = [], next?: readonly AttrPair[]): string[] {
  return pairs.map(([id, value], i) => {
    const more = (next?.[i]?.[1] ?? value) - value;
    const added = more === 0 ? '' : gain(revealNum(id, more));
    return bold(`${sysData.sysEquip.attrName(id)}+${revealNum(id, value)}${added}`);
  });
}

/** What the special effect does each time. */
export function effectText({ desc }: CollectionRow, { condition, effect }: CollectionStarRow): string {
  const times = condition?.[2];
  const values = [...(times ? [String(times)] : []), ...effect.map(([id, value]) => revealNum(id, value))];
  return values.reduce((text, value, i) => text.replace(`#{${i + 1}}`, () => value), desc);
}

/** What it has brought after so many times. */
export function sumText({ desc1 }: CollectionRow, { effect: [first] }: CollectionStarRow, count: number) {
  return desc1.replace('#{1}', () => (first ? revealNum(first[0], first[1] * count) : '0'));
}

export const ownCollection = (): CollectionData => playerData.collectionData;
