/*
 * Raises equipment parts, rerolls their rare entries and joins protections into higher ones.
 * `begin` gives a player one record for each part, and `partOf` is the gate through which the
 * services for parts reach it. It hands out the stored record itself, so what they write to `part`
 * is at once the player's state. A reroll takes two requests: its result waits in `rareRefresh`
 * until another request takes or drops it. The records also feed the player's attributes through
 * `valuesOfPart`.
 */
import { valuesOfPart } from '#features/equipment/part-values';
import {
  PROTECTIONS_FOR_ONE,
  protectionAt,
  protectionBelow,
} from '#features/equipment/strengthening/protections';
import type { EquipUpgrade } from '#messages/records/equipment';
import { strengtheningBonus, systemUsed } from '#server/activities/system-use';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, itemRow, pay } from '#server/items';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { SystemActiveType } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    /** Of all parts, the first part first. */
    upgrades: Required<EquipUpgrade>[];
  }
}

const { ItemIdEquipLuck } = ItemIdStatic;
/** Rare entries of each part. */
const ENTRIES = 3;
const { hole, wash } = tables.equipConfigRef;

/** What boxes must have reached before parts can be raised. */
const LEAST_BOX_LEVEL =
  tables.FunctionOpenRef.find(({ refId }) => refId === Functions.STRENGTHENING)?.open?.find(
    ([kind]) => kind === TaskConditionType.value_boxLevel,
  )?.[1] ?? 1;

/**
 * Handed to `protectionAt` as its way to look up an item. An item without a row or without effects
 * counts as 0.
 */
const leastOf = (itemId: number) => itemRow(itemId)?.effect?.[0] ?? 0;

/** Entries are known by their places in the table. New parts have weak ones. */
function rollEntry(random: Random, highest = Number.POSITIVE_INFINITY): number {
  const entries = tables.equipWashRef.filter(({ quality }) => quality <= highest);
  // The place is looked up in the whole table, since that is what records store. If the filter
  // leaves rows 0 and 2, drawing the second must give 2, not 1.
  return tables.equipWashRef.indexOf(random.weighted(entries, ({ weight }) => weight)!);
}

function newPart(type: number, random: Random): Required<EquipUpgrade> {
  // The least quality in the table, used as the ceiling of the roll, leaves just the rows of that
  // quality.
  const weakest = Math.min(...tables.equipWashRef.map(({ quality }) => quality));
  const rare = Array.from({ length: ENTRIES }, () => rollEntry(random, weakest));
  return { type, lv: 0, rare, rareRefresh: [], gems: hole.map(() => 0) };
}

/** The record of a part that the player may raise. */
export function partOf({ info, upgrades }: Player, type: number): Required<EquipUpgrade> {
  // A player without a box level counts as level 1.
  if ((info.boxLevel ?? 1) < LEAST_BOX_LEVEL) refuse('not open yet');
  return upgrades.find(upgrade => upgrade.type === type) ?? refuse('no such part');
}

/** What parts of the body are by themselves: their levels and rare entries. */
export default {
  // Parts that exist are left alone. With ten parts, part 4 of player 3 gets the seed 3 * 10 + 4 =
  // 34.
  begin(player) {
    // Luck of their own, so that the boxes of a new player stay the same.
    player.upgrades ??= tables.equipPartRef.map(({ refId }) =>
      newPart(refId, new Random(player.id * tables.equipPartRef.length + refId)),
    );
  },
  login: ({ upgrades }) => ({ equipUpgrades: upgrades }),
  attributes: ({ upgrades }) => sumOf(upgrades.flatMap(upgrade => valuesOfPart(upgrade, tables))),
  needs: Functions.STRENGTHENING,
  services: [
    serve('connector.equipHandler.equipUpgrade', (player, { equipType, useLuck, useProtect }, { random }) => {
      const part = partOf(player, equipType);
      const row = tables.equipIntensify.find(({ lv }) => lv === part.lv)!;
      // The table also has a row for the top level, so a row for the present level proves nothing;
      // there must be one above it.
      if (!tables.equipIntensify.some(({ lv }) => lv > part.lv)) refuse('the highest level');
      // `useProtect` is an item id, and must be the very protection that belongs to the present
      // level. Zero means none.
      if (useProtect && useProtect !== protectionAt(part.lv, leastOf))
        refuse('a protection for other levels');
      const aids = [...(useLuck ? [ItemIdEquipLuck] : []), ...(useProtect ? [useProtect] : [])];
      const consumeItems = pay(player, row.consume, ...aids.map((itemId): Cost => [itemId, 1]));
      const luck = (useLuck ? row.numlucky : 0) + strengtheningBonus(player, part.lv);
      // The price is gone whether this hits or not. After a miss, a protected part keeps its
      // level; another loses a number picked from `loseLv`, but stops at 0: level 1 less 2 gives
      // 0.
      if (random.hits(row.numWeight + luck)) part.lv++;
      else if (!useProtect) part.lv = Math.max(0, part.lv - (random.pick(row.loseLv) ?? 0));
      systemUsed(player, SystemActiveType.strengthen);
      return { info: part, consumeItems };
    }),
    serve('connector.equipHandler.equipRefresh', (player, { equipType, lockPos }, { random }) => {
      const part = partOf(player, equipType);
      const locked = new Set(lockPos);
      const isKnown = lockPos.every(
        place => Number.isInteger(place) && place >= 1 && place <= part.rare.length,
      );
      // The set drops repeated places, so fewer places than were sent means that one was named
      // twice.
      if (!isKnown || locked.size < lockPos.length) refuse('no such entry');
      if (locked.size >= part.rare.length) refuse('nothing is left to change');
      // The price depends on how many entries are kept: two locked places cost `wash[2]`. Without
      // such a price the request is refused.
      const consumeItems = pay(player, wash[locked.size] ?? refuse('too many are kept'));
      // Places count from 1, so `lockPos` [2] keeps `rare[1]`. Kept entries come from `rare`, not
      // from an earlier result that still waits; that one is overwritten.
      part.rareRefresh = part.rare.map((entry, i) => (locked.has(i + 1) ? entry : rollEntry(random)));
      return { info: part, consumeItems };
    }),
    serve('connector.equipHandler.equipRefreshReplace', (player, { equipType, isReplace }) => {
      const part = partOf(player, equipType);
      if (part.rareRefresh.length === 0) refuse('nothing waits');
      if (isReplace) part.rare = part.rareRefresh;
      // This must be a new array. After a replacement `rare` is the old one, and emptying that in
      // place would wipe the entries just taken.
      part.rareRefresh = [];
      return { info: part };
    }),
    serve('connector.equipHandler.protectItemCompose', (player, { count, composeId }) => {
      const material = protectionBelow(composeId) ?? refuse('made of nothing');
      if (count < 1 || count > held(player, material)) refuse('no such amount');
      const consumeItems = pay(player, [material, PROTECTIONS_FOR_ONE * count]);
      return { consumeItems, rewards: giveAll(player, [[composeId, count]]) };
    }),
  ],
} satisfies Feature;
