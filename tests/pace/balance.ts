import { totalsOf } from '#server/attributes';
import type { Feature } from '#server/feature';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import type { KeenPlayer } from './keen-player';

const files = import.meta.glob<Feature | undefined>(
  ['../../server/features/*/*.ts', '!../../server/features/*/*.test.ts'],
  { eager: true, import: 'default' },
);
const all = Object.entries(files).flatMap(([path, feature]) =>
  feature ? [{ feature, name: path.split('/').at(-2)! }] : [],
);
const strengthening = [...new Set(all.filter(({ feature }) => feature.attributes).map(({ name }) => name))];

/** By feature, the part of the fight score that would be missing without it; the largest first. */
export function sharesOf(player: Player): [feature: string, share: number][] {
  const scoreOf = (left?: string) => {
    const others = all.filter(({ name }) => name !== left).map(({ feature }) => feature);
    return totalsOf(player, others).fightScore;
  };
  const whole = scoreOf();
  return strengthening
    .map((name): [string, number] => [name, 1 - scoreOf(name) / whole])
    .sort((a, b) => b[1] - a[1]);
}

const names = new Map(tables.itemRef.map(({ id, name }) => [id, name]));

/** What he has got since yesterday, and what lies in his bag: a currency that only grows has no use. */
export class Purse {
  #before: Record<number, number> = {};

  constructor(readonly hero: KeenPlayer) {}

  /** The items of which he has several times as much as he had a while ago. */
  look(): [name: string, amount: number, before: number][] {
    const { items } = this.hero.player;
    const rows = Object.entries(items).map(([id, amount]): [string, number, number] => [
      `${names.get(Number(id))} ${id}`,
      amount,
      this.#before[Number(id)] ?? 0,
    ]);
    this.#before = { ...items };
    return rows.filter(([, amount, before]) => amount > 20 && amount > before).sort((a, b) => b[1] - a[1]);
  }
}

export const percent = (share: number): string => `${(100 * share).toFixed(1)} %`;
