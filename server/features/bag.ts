/*
 * Holds the player's items as amounts by item number and serves the requests that use, sell or
 * hand them out. Using an item works out the contents of all turns first, pays for them in one sum
 * and then gives everything together. Timers and the mark for the daily items are both kept in
 * player.cycles.
 */
import { ErrorCodes } from '#startup/error-utils';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import { type Feature, refuse, serve } from '../feature';
import { type Cost, give, giveAll, pay } from '../items';
import type { Random } from '../random';
import { tables } from '../tables';

const { ItemIdBox, ItemIdCoin, ItemIdSpeedUp } = ItemIdStatic;

/** What a new player begins with, and what each day brings. */
const FIRST_ITEMS: Record<number, number> = { [ItemIdBox]: 100, [ItemIdCoin]: 1000, [ItemIdSpeedUp]: 5 };
const DAILY_ITEMS: readonly Cost[] = [[ItemIdBox, 50]];

/** Seconds that one speed-up item takes off a timer. */
const SPEED_UP = 300;

const itemRow = (itemId: number) => tables.itemRef.find(({ id }) => id === itemId);

/** What items turn into when they are used up, and how many of them one turn takes. */
function contentsOf(item: ItemRow, choice: number, random: Random): { costs: number; items: Cost[] } {
  // Missing effects become empty lists, so the code below can take them apart without further
  // checks.
  const { type, effect = [], effectExtra = [] } = item;
  const contents = effectExtra.map(([itemId = 0, amount = 0, chance = 0]) => ({ itemId, amount, chance }));
  const pairs = (rows: typeof contents) => rows.map(({ itemId, amount }): Cost => [itemId, amount]);
  if (type === ItemType.ItemTypePiece) {
    // An effect of [30, 500] means that 30 pieces make one of item 500: the number made falls back
    // to 1 when the row leaves it out.
    const [costs = 1, result = 0, made = 1] = effect;
    return { costs, items: [[result, made]] };
  }
  if (type === ItemType.ItemTypeGift) return { costs: 1, items: pairs(contents) };
  if (type === ItemType.ItemTypeRandomGift) {
    // If nothing is drawn the turn brings nothing, but it still uses up one item.
    const drawn = random.weighted(contents, ({ chance }) => chance);
    return { costs: 1, items: pairs(drawn ? [drawn] : []) };
  }
  // Whatever type is left ends up here. Other types than the choice gift, and choices that the
  // gift does not contain, are refused before anything is paid.
  const chosen = contents.filter(({ itemId }) => itemId === choice);
  if (type !== ItemType.ItemTypeChoiceGift || chosen.length === 0) refuse(`${item.name} cannot be used so`);
  return { costs: 1, items: pairs(chosen) };
}

/** What the player has, by number. */
export default {
  begin(player) {
    // Copied, because the amounts change in place and players must not share the constant.
    player.items ??= { ...FIRST_ITEMS };
  },
  login: ({ items }) => ({
    bagItems: Object.entries(items).map(([itemId, amount]) => ({ itemId: Number(itemId), amount })),
  }),
  services: [
    serve('connector.playerHandler.useItem', (player, { itemId, amount, choiceItemId }, { random }) => {
      const item = itemRow(itemId) ?? refuse('no such item', ErrorCodes.invalid_input);
      // The amount counts turns, not items, and is capped at 999. Each turn calls contentsOf anew,
      // so random gifts are drawn separately.
      const turns = Array.from({ length: Math.min(amount, 999) }, () =>
        contentsOf(item, choiceItemId, random),
      );
      // Three turns of a piece that takes 30 cost 90. Rewards are given only after this payment.
      const consumes = pay(player, [itemId, turns.reduce((sum, { costs }) => sum + costs, 0)]);
      return {
        consumes,
        rewards: giveAll(
          player,
          turns.flatMap(({ items }) => items),
        ),
      };
    }),
    serve('connector.playerHandler.tranferItem', (player, { itemId, amount }) => {
      // An unknown item and one without a selling price are refused alike. Four items worth 25
      // each bring 100 of the target item.
      const [target, worth] = itemRow(itemId)?.sell ?? refuse('worth nothing');
      return { consumes: pay(player, [itemId, amount]), rewards: [give(player, target, worth * amount)] };
    }),
    serve('connector.playerHandler.useSpeedUpItem', (player, { cycleTimeType, amount }) => {
      const end = player.cycles[cycleTimeType] ?? 0;
      // The same table also holds counters such as the mark for the daily items, so numbers below
      // TimeRecord_Min are not accepted as timers.
      if (cycleTimeType < CycleOperType.TimeRecord_Min || end === 0) refuse('no such timer');
      const consumeItems = pay(player, [ItemIdSpeedUp, amount]);
      // The end is a point in time in seconds: two items move it forward by 600.
      const newTime = end - amount * SPEED_UP;
      player.cycles[cycleTimeType] = newTime;
      return { newTime, consumeItems };
    }),
    serve('connector.playerHandler.dailyItemGet', player => {
      if (player.cycles[CycleOperType.Day0_dailyItem]) refuse('taken today');
      // Marks the day as taken, which the check above reads on the next request.
      player.cycles[CycleOperType.Day0_dailyItem] = 1;
      return { rewards: giveAll(player, DAILY_ITEMS) };
    }),
    serve('connector.testHandler.addItem', (player, { itemId, amount }) => ({
      rewards: [give(player, itemId, amount)],
    })),
  ],
} satisfies Feature;
