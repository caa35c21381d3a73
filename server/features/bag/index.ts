/*
 * Keeps items as amounts by number, hands out the daily ones and serves the requests that spend
 * items. An item's use is split into a price and a draw, so that price and room are settled before
 * chance comes in. Other features take part through the context: they can check for room for what
 * an item brings, and they say which timers a video shortens. The daily items come either at login
 * or on request, and one mark in player.cycles covers both ways.
 */
import type { ItemChange } from '#messages/records/item-change';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, give, giveAll, itemRow, pay } from '#server/items';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { ErrorCodes } from '#startup/error-utils';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';

const { ItemIdBox, ItemIdCoin, ItemIdSpeedUp } = ItemIdStatic;
const { Day0_dailyItem } = CycleOperType;

/** What a new player begins with, and what each day brings. */
const FIRST_ITEMS: Record<number, number> = { [ItemIdBox]: 100, [ItemIdCoin]: 1000, [ItemIdSpeedUp]: 5 };
const DAILY_ITEMS: readonly Cost[] = [[ItemIdBox, 50]];

/** Seconds that one speed-up item takes off a timer. */
const SPEED_UP = 300;

/** How many of an item one turn uses up, and what it then brings. */
function usingOf(item: ItemRow, choice: number): { price: number; draw(random: Random): readonly Cost[] } {
  const { type, effect = [], effectExtra = [] } = item;
  // Content and chance stay paired for the weighted draw, while the other gift types need the
  // contents alone.
  const chances = effectExtra.map(([itemId = 0, amount = 0, chance = 0]) => ({
    content: [itemId, amount] as const,
    chance,
  }));
  const contents = chances.map(({ content }) => content);
  if (type === ItemType.ItemTypePiece) {
    // The effect lists the price, the resulting item and the number made. With [30, 500], 30
    // pieces turn into one of item 500.
    const [price = 1, result = 0, made = 1] = effect;
    return { price, draw: () => [[result, made]] };
  }
  if (type === ItemType.ItemTypeGift) return { price: 1, draw: () => contents };
  if (type === ItemType.ItemTypeRandomGift || type === ItemType.ItemTypeSoulSpiritRandomGift) {
    // Runs once per turn and gives an empty list when nothing is drawn, so such a turn costs an
    // item and brings nothing.
    const draw = (random: Random) => {
      const drawn = random.weighted(chances, ({ chance }) => chance);
      return drawn ? [drawn.content] : [];
    };
    return { price: 1, draw };
  }
  // Types not handled above arrive here too and are refused, as is a choice that the gift does not
  // hold.
  const chosen = contents.filter(([itemId]) => itemId === choice);
  if (type !== ItemType.ItemTypeChoiceGift || chosen.length === 0) refuse(`${item.name} cannot be used so`);
  return { price: 1, draw: () => chosen };
}

function takeDailyItems(player: Player): ItemChange[] | undefined {
  // Gives undefined instead of refusing, because login calls this as well and must go on when the
  // items were already taken. The request handler turns it into a refusal.
  if (player.cycles[Day0_dailyItem]) return undefined;
  player.cycles[Day0_dailyItem] = 1;
  return giveAll(player, DAILY_ITEMS);
}

/** What the player has, by number. */
export default {
  begin(player) {
    // A copy, since the amounts are changed in place and the constant is shared by all new
    // players.
    player.items ??= { ...FIRST_ITEMS };
  },
  login(player) {
    // The client asks only for days that begin while it runs. The first day has brought its items already.
    if (player.loginTime > 0) takeDailyItems(player);
    else player.cycles[Day0_dailyItem] = 1;
    // Built after the daily items were given, so the list already includes them.
    return {
      bagItems: Object.entries(player.items).map(([itemId, amount]) => ({ itemId: Number(itemId), amount })),
    };
  },
  services: [
    serve(
      'connector.playerHandler.useItem',
      (player, { itemId, amount, choiceItemId }, { random, features }) => {
        const item = itemRow(itemId) ?? refuse('no such item', ErrorCodes.invalid_input);
        const { price, draw } = usingOf(item, choiceItemId);
        // Goes before the payment, so a feature that refuses for lack of room costs the player
        // nothing.
        for (const { room } of features) room?.[item.type as ItemType]?.(player, amount);
        // The amount counts turns: 3 turns of an item with a price of 30 take 90 from the bag.
        const consumes = pay(player, [itemId, amount * price]);
        // Chance is asked again for each turn, and flat then joins the results into one list of
        // rewards.
        const drawn = Array.from({ length: amount }, () => draw(random));
        return { consumes, rewards: giveAll(player, drawn.flat()) };
      },
    ),
    serve('connector.playerHandler.tranferItem', (player, { itemId, amount }) => {
      // Covers both an item that does not exist and one that has no selling price.
      const [target, worth] = itemRow(itemId)?.sell ?? refuse('worth nothing');
      return { consumes: pay(player, [itemId, amount]), rewards: give(player, target, worth * amount) };
    }),
    serve('connector.playerHandler.useSpeedUpItem', (player, { cycleTimeType, amount }, { now }) => {
      const end = player.cycles[cycleTimeType] ?? 0;
      // A timer that has already run out is refused too, so no speed-up item is spent on it.
      // Numbers below TimeRecord_Min are not timers, though player.cycles may hold them.
      if (cycleTimeType < CycleOperType.TimeRecord_Min || end <= now) refuse('no such timer runs');
      const consumeItems = pay(player, [ItemIdSpeedUp, amount]);
      // One item takes off its full 300 seconds. With 100 seconds left the new end lies 200
      // seconds in the past, which counts as finished.
      const newTime = end - amount * SPEED_UP;
      player.cycles[cycleTimeType] = newTime;
      return { newTime, consumeItems };
    }),
    serve('connector.playerHandler.adSpeedUp', (player, { cycleTimeType }, context) => {
      // The feature that lists this timer among its videos decides how much is taken off.
      const feature = context.features.find(({ videos = {} }) => Object.hasOwn(videos, cycleTimeType));
      const shorten = feature?.videos?.[cycleTimeType] ?? refuse('nothing that videos speed up');
      const newTime = shorten(player, context);
      // The feature's function returns the new end, and it is stored here for whichever feature
      // answered.
      player.cycles[cycleTimeType] = newTime;
      return { newTime };
    }),
    serve('connector.playerHandler.dailyItemGet', player => ({
      rewards: takeDailyItems(player) ?? refuse('taken today'),
    })),
  ],
} satisfies Feature;
