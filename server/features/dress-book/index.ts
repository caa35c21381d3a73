/*
 * Keeps a list of activated suit pieces for each player and turns it into attribute bonuses. An
 * activation request finds the suit that contains the id, checks possession in the way the suit's
 * type demands and appends the id to dressBook. Later attributes counts those ids suit by suit and
 * sums the bonus rows that are reached. Equipment items are noted in skinTools when they are
 * spent, so they still count once none is held.
 */
import { type SuitRow, SuitType } from '#features/dress-book/rows';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { held, itemRow } from '#server/items';
import { lookRow, looksOf, owns } from '#server/looks';
import { isOpenTo } from '#server/open-functions';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';

declare module '#server/players' {
  interface Player {
    /** Pieces that are active in the dress book. */
    dressBook: number[];
    /** Items that have turned into equipment. */
    skinTools: number[];
  }
}

const { fashionIllustratedRef: suits, IllustratedRef: bonuses, equipExteriorRef: exteriors } = tables;

function hasPiece(player: Player, { type }: SuitRow, id: number): boolean {
  if (type === SuitType.items) return player.skinTools.includes(id) || held(player, id) > 0;
  if (type === SuitType.equipment) {
    // The id of such a suit is the sort of an exterior, whose type tells under which part to look.
    // Without a matching row the part becomes 0.
    const part = exteriors.find(({ sort }) => sort === id)?.type ?? 0;
    return !!looksOf(player)[part]?.includes(id);
  }
  const look = lookRow(id);
  return !!look && owns(player, look);
}

/** Suits of looks, which strengthen the hero the more of their pieces he has. */
export default {
  begin(player) {
    player.dressBook ??= [];
    player.skinTools ??= [];
  },
  login: ({ dressBook, skinTools }) => ({ skinList: dressBook, skinTool: skinTools }),
  spent(player, itemId) {
    const isTool = itemRow(itemId)?.type === ItemType.ItemTypeEquip;
    if (isTool && !player.skinTools.includes(itemId)) player.skinTools.push(itemId);
  },
  attributes(player) {
    if (!isOpenTo(player, Functions.DRESS_BOOK)) return {};
    const activeOf = ({ packageContent }: SuitRow) =>
      packageContent.filter(id => player.dressBook.includes(id)).length;
    const active = new Map(suits.map(suit => [suit.book_id, activeOf(suit)]));
    // Rows of one book add up: with 3 pieces active, rows that ask for 2 and for 3 both count, one
    // that asks for 4 does not.
    const reached = bonuses.filter(row => (active.get(row.book_id) ?? 0) >= row.activationConditions);
    return sumOf(reached.flatMap(({ addition }) => addition));
  },
  needs: Functions.DRESS_BOOK,
  services: [
    serve('connector.handbookHandler.onSkinActive', (player, { id }) => {
      const suit = suits.find(({ packageContent }) => packageContent.includes(id)) ?? refuse('in no suit');
      if (player.dressBook.includes(id)) refuse('active already');
      if (!hasPiece(player, suit, id)) refuse('not owned');
      player.dressBook.push(id);
      return { id };
    }),
  ],
} satisfies Feature;
