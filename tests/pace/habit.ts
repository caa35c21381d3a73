import { tables } from '#server/tables';
import type { ItemType } from '#state/public-def/items';
import type { KeenPlayer } from './keen-player';

/** What a keen player does again and again. */
export type Habit = (hero: KeenPlayer) => void;

export const rowsOf = (type: ItemType) => tables.itemRef.filter(each => each.type === type);

export const best = <T>(list: readonly T[], worth: (entry: T) => number): T[] =>
  [...list].sort((a, b) => worth(b) - worth(a));

/** Until it is refused, but never for ever. */
const MOST = 300;
export function repeat(act: () => unknown): void {
  for (let i = 0; i < MOST && act(); i++);
}

/** Those of a kind that run for him. */
export const activitiesOf = (hero: KeenPlayer, type: number): number[] =>
  (hero.ask('connector.gActivityHandler.onActivityList', {})?.list ?? []).flatMap(({ actId = 0, actType }) =>
    actType === type ? actId : [],
  );

export const opts = (hero: KeenPlayer, actId: number, option: object) =>
  hero.ask('connector.gActivityHandler.onActivityOption', { actId, requestContent: JSON.stringify(option) });

/** Of careers: swords, magic, guns. */
export const FAMILIES = [1, 2, 3];
const byTime = process.env.PACE ? Math.floor(Date.now() / 1000) % FAMILIES.length : 0;
/** The keen player chooses this one. Each long run plays another; `FAMILY=3` repeats one. */
export const family = Number(process.env.FAMILY) || FAMILIES[byTime]!;
