/*
 * Keeps each player's cards, lets them grow and turns them into attributes. A card is unlocked
 * with pieces or with a whole card from the bag; afterwards level and star are raised for a price,
 * and spare whole cards are broken down into pieces. The special effects grow by themselves: the
 * answered hook counts progress since the last time and pushes the cards whose effect has risen.
 * All of this works on player.collection, which begin has to set up first.
 */
import { SysCollection } from '#features/collection/sys-collection';
import { cardAttributes, effectAttributes } from '#features/collection/values';
import type { Collection } from '#messages/records/collection';
import type { ItemChange } from '#messages/records/item-change';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, change, give, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { reachedBy } from '#server/tasks';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';

/**
 * The id is not stored in the card: it is the key under which the card stands, and recordOf adds
 * it for the client.
 */
interface Card {
  level: number;
  star: number;
  /** How often its special effect has worked. */
  effect: number;
  /** What counts towards the next time. */
  val: number;
}

declare module '#server/players' {
  interface Player {
    collection: {
      /** By id. */
      cards: Record<number, Card>;
      /** How far he was, by the kinds of progress that effects count, when they were counted last. */
      progress: Record<number, number>;
    };
  }
}

const sys = new SysCollection(tables);
/**
 * The login and onCollectionInfo read the id of this first row without a check, so the table must
 * not be empty.
 */
const [award] = sys.collectionAwardRef;

/** The kinds of progress that effects count. */
const kinds = new Set(sys.collectionStarRef.flatMap(({ condition }) => condition?.[0] ?? []));

const rowOf = (id: number) => sys.collectionMap.get(id) ?? refuse('no such card');
/**
 * Refuses a card that the player lacks, so the services for level and star need no test of their
 * own.
 */
const cardOf = ({ collection }: Player, id: number): Card => collection.cards[id] ?? refuse('not unlocked');

const recordOf = (id: number, card: Card): Collection => ({ id, ...card });
/**
 * Gives an empty list for a player whose collection has not been set up. Keys of an object are
 * strings, hence the conversion of the id.
 */
const recordsOf = ({ collection }: Player): Collection[] =>
  Object.entries(collection?.cards ?? {}).map(([id, card]) => recordOf(Number(id), card));

/**
 * Takes no payment. Callers make sure beforehand that the card is still locked, since a refusal
 * here would come after they have paid.
 */
function unlock({ collection }: Player, id: number): void {
  if (collection.cards[id]) refuse('unlocked already');
  collection.cards[id] = { level: 1, star: 1, effect: 0, val: 0 };
}

/** Lets the special effects of all cards count what the player has done since the last time; gives the changed cards. */
function countEffects(player: Player): Collection[] {
  const { cards, progress } = player.collection;
  const done = new Map<number, number>();
  for (const kind of kinds) {
    const reached = reachedBy(player, kind);
    // A kind met for the first time gives 0 and only sets the mark. Progress that falls, say from
    // 12 to 3, gives 0 as well, and counting goes on from 3.
    done.set(kind, Math.max(0, reached - (progress[kind] ?? reached)));
    progress[kind] = reached;
  }
  return Object.entries(cards).flatMap(([key, card]) => {
    const id = Number(key);
    const { condition, max = 0 } = sys.starRow(id, card.star) ?? {};
    const by = condition ? (done.get(condition[0]) ?? 0) : 0;
    // A row without a maximum has 0 here, so its effect never starts to count.
    if (!condition || by === 0 || card.effect >= max) return [];
    const [, , times] = condition;
    // With times at 10, a val of 7 and 15 newly done, the sum is 22: the effect rises by 2 and val
    // keeps the remaining 2. On reaching the maximum val becomes 0, as nothing more will be
    // counted.
    const sum = card.val + by;
    const before = card.effect;
    card.effect = Math.min(max, before + Math.floor(sum / times));
    card.val = card.effect === max ? 0 : sum % times;
    // A card of which only val has moved is changed but not returned, so the client is not told of
    // it.
    return card.effect > before ? [recordOf(id, card)] : [];
  });
}

/** A card counts once, unlocked or in the bag; all others are worth the pieces that make one. */
function keepCard(player: Player, itemId: number, amount: number): ItemChange[] {
  const id = sys.collectionItemMap.get(itemId)!;
  const [piece, pieces] = rowOf(id).pieceId;
  // Has to be asked before the card is put into the bag below, or held would already find it.
  const isNew = !player.collection.cards[id] && held(player, itemId) === 0;
  // Three of a new card at 20 pieces each leave one card in the bag and give 2 * 20 = 40 pieces.
  // If the player has the card already, all three become 60 pieces.
  const left = amount - Number(isNew);
  return [
    ...(isNew ? [change(player, itemId, 1)] : []),
    ...(left > 0 ? give(player, piece, left * pieces) : []),
  ];
}

const FIRST_LEVEL = openingLevel(Functions.COLLECTION);
const LEVELS_A_CARD = 3;

/** Townsfolk have found some cards on their way. */
function collect(player: Player): void {
  if (!isOpenTo(player, Functions.COLLECTION)) return;
  const grown = (player.info.level ?? 1) - FIRST_LEVEL;
  // Cards come in the order of the table, one for every three levels begun: at the opening level
  // none, one to three levels later one card, four levels later two.
  for (const { id } of sys.collectionRef.slice(0, Math.ceil(grown / LEVELS_A_CARD))) {
    unlock(player, id);
    // Between 1 and 3 stars, fixed by the two ids: player 5 and card 3 give 1 + 8 % 3 = 3.
    const star = 1 + ((player.id + id) % 3);
    Object.assign(player.collection.cards[id]!, { level: Math.min(30, 1 + grown), star });
  }
}

/** Cards with their levels, stars and special effects. */
export default {
  begin(player) {
    // A player who has a collection keeps it; without this return his cards would be replaced by
    // an empty record.
    if (player.collection) return;
    player.collection = { cards: {}, progress: {} };
    if (isTownsman(player)) collect(player);
  },
  login: player => ({ collectionInfo: { collectionList: recordsOf(player), kid: award!.id } }),
  answered(player, { push }) {
    // Runs even when there is nothing to push, because it also moves the marks from which the next
    // count starts.
    const list = countEffects(player);
    if (list.length > 0) push('onPushCollection', { list });
  },
  attributes(player) {
    const cards = recordsOf(player);
    return sumOf([...cardAttributes(cards, sys), ...effectAttributes(cards, sys)]);
  },
  shown: player => ({ collectionList: recordsOf(player) }),
  keeps: { [ItemType.ItemTypeCollection]: keepCard },
  needs: Functions.COLLECTION,
  services: [
    serve('connector.collectionHandler.onCollectionInfo', player => ({
      collectionList: recordsOf(player),
      kid: award!.id,
    })),
    serve('connector.collectionHandler.onCollectionActivePiece', (player, { id }) => {
      const { pieceId } = rowOf(id);
      if (player.collection.cards[id]) refuse('unlocked already');
      const consumeItems = pay(player, pieceId);
      unlock(player, id);
      return { consumeItems };
    }),
    serve('connector.collectionHandler.onCollectionActive', player => {
      const rows = sys.collectionRef.filter(
        ({ id, itemId }) => !player.collection.cards[id] && held(player, itemId) > 0,
      );
      if (rows.length === 0) refuse('no whole card');
      // Takes one of each card, even if more are held. What remains can go to
      // onCollectionDecompose, which handles cards that are unlocked.
      const consumeItems = pay(player, ...rows.map(({ itemId }): Cost => [itemId, 1]));
      for (const { id } of rows) unlock(player, id);
      return { collectionList: rows.map(({ id }) => id), consumeItems };
    }),
    serve('connector.collectionHandler.onCollectionLevelUp', (player, { id }) => {
      const card = cardOf(player, id);
      // The price stands in the row of the level to be reached: going from 4 to 5 costs what row 5
      // says. Without such a row the card is at its highest.
      const next = sys.levelRow(id, card.level + 1) ?? refuse('the highest level');
      const consumeItems = pay(player, ...next.cost);
      card.level++;
      return { id, level: card.level, consumeItems, list: [] };
    }),
    serve('connector.collectionHandler.onCollectionStarUp', (player, { id }) => {
      const card = cardOf(player, id);
      const next = sys.starRow(id, card.star + 1) ?? refuse('the highest star');
      const consumeItems = pay(player, ...next.cost);
      card.star++;
      return { id, star: card.star, consumeItems, list: [] };
    }),
    serve('connector.collectionHandler.onCollectionDecompose', player => {
      const rows = sys.collectionRef.filter(
        ({ id, itemId }) => player.collection.cards[id] && held(player, itemId) > 0,
      );
      // Counted before pay takes the cards away, because the pieces are reckoned from these
      // numbers afterwards: 2 spare cards at 20 pieces give 40.
      const counts = rows.map(({ itemId }) => held(player, itemId));
      const consumeItems =
        rows.length > 0 ? pay(player, ...rows.map(({ itemId }, i): Cost => [itemId, counts[i]!])) : [];
      const rewards = rows.flatMap(({ pieceId: [piece, pieces] }, i) =>
        give(player, piece, pieces * counts[i]!),
      );
      return { consumeItems, rewards };
    }),
  ],
} satisfies Feature;
