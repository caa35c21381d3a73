/*
 * Sends made-up requests one after another straight to the services of an in-process server, on
 * behalf of one unlocked level 80 player. Field values come from the tables, the player's own
 * state and bodies accepted earlier, so what gets through shapes later requests. When a request is
 * refused, the player's things are compared with a snapshot taken just before it. Faults of the
 * answers are gathered, not thrown, so that one run can report many routes.
 */
import { expect, test } from 'vitest';
import type { Field } from '#messages/fields';
import { clientProtos, normalizeRoute } from '#messages/protos';
import { contextOf } from '#server/context';
import { Refusal, type Service } from '#server/feature';
import { features } from '#server/features/index';
import { asAWhole } from '#server/journal';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { unlockAll } from '../play/unlock';

// Somebody who asks the server for anything, mostly for what makes no sense:
//
//     REQUESTS=20000 npx vitest run tests/pace/random-requests
//
// Whoever is refused must have paid nothing, and nobody may have less than nothing.

const count = Number(process.env.REQUESTS ?? 0);
const seed = Number(process.env.SEED ?? 1);

const services = features
  .flatMap(({ services = [] }): readonly Service[] => services)
  .filter(({ route }) => !route.includes('loginHandler'));

/** Numbers of each table, so that small tables are tried as often as large ones. */
const numbers = Object.values(tables)
  .map(
    table =>
      JSON.stringify(table)
        .match(/\b\d{1,9}\b/g)
        ?.map(Number) ?? [],
  )
  .filter(list => list.length > 0);

/** All that can be paid or won; the rest may be prepared by a mere question. */
const thingsOf = ({ items, equips, info }: Player) => JSON.stringify([items, equips, info]);

class Asker {
  readonly #random = new Random(seed);
  /** What was let through, by route and field: it leads further than guesses. */
  readonly #good = new Map<string, unknown[]>();
  /** Numbers that the player's own things have. */
  own: readonly number[] = [0];

  /**
   * Needs a list with at least one entry: an empty one would yield undefined despite the type.
   */
  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.#random.next() * list.length)]!;
  }

  bodyFor(route: string): Record<string, unknown> {
    const { _time, _sign, ...fields } = clientProtos[normalizeRoute(route)]!.fields;
    const valueFor = (name: string, field: Field<unknown>) => {
      const good = this.#good.get(`${route} ${name}`);
      return good && this.#random.next() < 0.5 ? this.pick(good) : this.#value(field);
    };
    return Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, valueFor(name, field)]));
  }

  /**
   * Keeps at most 21 values per field, the last 20 and the new one. Repeats stay in, so a value
   * that is often accepted is also picked more often.
   */
  wasLetThrough(route: string, body: Record<string, unknown>): void {
    for (const [name, value] of Object.entries(body)) {
      const key = `${route} ${name}`;
      this.#good.set(key, [...(this.#good.get(key) ?? []).slice(-20), value]);
    }
  }

  /**
   * Each of the four sources has the same chance, however long it is. An arrow field, so that
   * `#some` can hand it to `Array.from` without losing `this`.
   */
  #number = (): number =>
    this.pick(this.pick([[0, 1, 2, 3, 4, 5], this.own, this.pick(numbers), [99, 2 ** 32 - 1]]));

  #some = (): number[] => Array.from({ length: this.pick([0, 1, 2, 3]) }, this.#number);

  #value({ shape, wire }: Field<unknown>): unknown {
    if (shape === 'list') return this.#some();
    // Equal keys collapse, so three drawn numbers may leave fewer than three entries.
    if (shape === 'map') return Object.fromEntries(this.#some().map(key => [key, this.#number()]));
    if (shape === 'record') return {};
    if (wire !== 2) return this.#number();
    const list = this.#some();
    // The numbers 4 and 7 become `[4,7]` or `4,7`; no numbers become `[]` or an empty text. Plain
    // objects inherit `constructor`, so a lookup by that key finds something that no table holds.
    return this.pick([
      JSON.stringify(list),
      list.join(','),
      `{"${this.#number()}":${this.#number()}}`,
      'constructor',
    ]);
  }
}

test.runIf(count > 0)(
  'whoever is refused has paid nothing',
  () => {
    const { server, clock } = startServerInProcess({ seed });
    const { player } = new Friend({ server, clock }, 'ann');
    unlockAll(player);
    player.info.level = 80;
    const asker = new Asker();
    const faults = new Map<string, string>();
    for (let i = 0; i < count; i++) {
      // Also true for the first request, so `own` is filled before any body is made. The refill
      // keeps spending from running dry.
      if (i % 100 === 0) {
        clock.advance(60_000);
        for (const { id } of tables.itemRef) player.items[id] = 1000;
        asker.own = JSON.stringify(player)
          .match(/\b\d{1,9}\b/g)!
          .map(Number);
      }
      const { route, answer } = asker.pick(services);
      const body = asker.bodyFor(route);
      const context = contextOf(player);
      // Before the snapshot, so that what these hooks change is not blamed on the request.
      for (const feature of features) feature.asked?.(player, context);
      const before = thingsOf(player);
      try {
        asAWhole(() => answer(player, body as never, context, body as never));
        for (const feature of features) feature.answered?.(player, context);
        asker.wasLetThrough(route, body);
        // Written as a negation to catch NaN too, which `amount < 0` would let pass.
        const debts = Object.entries(player.items).filter(([, amount]) => !(amount >= 0));
        if (debts.length > 0) faults.set(`${route} leaves debts`, JSON.stringify([body, debts]));
      } catch (error) {
        // An error thrown by an `answered` hook lands here as well. A later fault of the same kind
        // on the same route replaces the earlier one.
        if (!(error instanceof Refusal)) faults.set(`${route} fails`, `${JSON.stringify(body)} ${error}`);
        else if (thingsOf(player) !== before)
          faults.set(
            `${route} refuses, but takes or gives something`,
            `${JSON.stringify(body)} ${error.message}`,
          );
      }
    }
    expect(Object.fromEntries(faults)).toEqual({});
  },
  count * 100,
);
