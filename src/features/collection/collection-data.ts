/*
 * Holds the unlocked cards of one player by id and works out from them what can be unlocked or
 * improved, which red points are due and which attributes the cards give. Setting `collectionData`
 * replaces all cards, while a push only adds or replaces those it names. A card that isn't in the
 * map is locked, and the getters then answer with starting values, so level and star alone don't
 * tell whether a card is owned. Costs are checked against the bag in `playerData`, whoever the
 * cards belong to.
 */
import type { Collection, CollectionInfo } from '#messages/records/collection';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { type AttrRecord, entriesOf, StatsDataToAttr } from '#state/utils';
import { cardAttributes, effectAttributes } from './values';

declare module '#state/player-data' {
  interface PlayerData {
    collectionData: CollectionData;
  }
}

const canPay = (cost: readonly ItemPair[]) =>
  cost.every(([itemId, amount]) => playerData.bag.getAmount(itemId) >= amount);

/** The cards of a player, who may be another one. */
export class CollectionData {
  /** Unlocked cards. */
  collectionMap = new Map<number, Collection>();
  #info: CollectionInfo = {};

  constructor(info: CollectionInfo = {}) {
    // Goes through the setter, so that the map is filled as well.
    this.collectionData = info;
  }

  /** As the server has told it last. */
  get collectionData(): CollectionInfo {
    return this.#info;
  }
  set collectionData(info: CollectionInfo) {
    this.#info = info;
    // A new map, so that cards which the new list lacks don't stay unlocked.
    this.collectionMap = new Map();
    this.updateCollection(info.collectionList ?? []);
  }

  updateCollection(cards: readonly Collection[]): void {
    // Replaces the whole record of a card, so a pushed card has to be complete; its old level or
    // star isn't merged in.
    for (const card of cards) this.collectionMap.set(card.id ?? 0, card);
  }

  /**
   * Leaves `#info` as it is. After a push only the map is up to date, not the `collectionList`
   * inside `collectionData`.
   */
  onPushCollection({ list = [] }: { list?: readonly Collection[] }): void {
    this.updateCollection(list);
  }

  /** True as long as the player has not unlocked the card. */
  checkCollectionIsLock(id: number): boolean {
    return !this.collectionMap.has(id);
  }

  /** Locked cards show what they would be at first. */
  getCollectionLevel(id: number): number {
    return this.collectionMap.get(id)?.level ?? 1;
  }

  getCollectionStar(id: number): number {
    return this.collectionMap.get(id)?.star ?? 1;
  }

  getCollectionEffectCount(id: number): number {
    return this.collectionMap.get(id)?.effect ?? 0;
  }

  /** Of what the player has in the bag now. */
  hasWholeCard(id: number): boolean {
    return playerData.bag.getAmount(sysData.sysCollection.collectionMap.get(id)?.itemId ?? 0) > 0;
  }

  checkCollectionCanActive(id: number): boolean {
    const row = sysData.sysCollection.collectionMap.get(id);
    // Either way is enough: one whole card, or as many pieces as `pieceId` asks for. An id without
    // a row can't be unlocked.
    return !!row && this.checkCollectionIsLock(id) && (this.hasWholeCard(id) || canPay([row.pieceId]));
  }

  checkCollectionCanLevelUp(id: number): boolean {
    // The cost stands in the row of the level to be reached: from level 4 the row of level 5 is
    // paid. After the last level there is no such row. The lock is checked because a locked card
    // also counts as level 1.
    const next = sysData.sysCollection.levelRow(id, this.getCollectionLevel(id) + 1);
    return !this.checkCollectionIsLock(id) && !!next && canPay(next.cost);
  }

  checkCollectionCanStarUp(id: number): boolean {
    const next = sysData.sysCollection.starRow(id, this.getCollectionStar(id) + 1);
    return !this.checkCollectionIsLock(id) && !!next && canPay(next.cost);
  }

  checkCollectionCanUpgrade(id: number): boolean {
    return this.checkCollectionCanLevelUp(id) || this.checkCollectionCanStarUp(id);
  }

  checkAllCollectionCanUpgrade(): boolean {
    // Goes through the whole table; locked cards drop out in the checks for each card.
    return sysData.sysCollection.collectionRef.some(({ id }) => this.checkCollectionCanUpgrade(id));
  }

  checkAllCollectionCanActive(): boolean {
    return sysData.sysCollection.collectionRef.some(({ id }) => this.checkCollectionCanActive(id));
  }

  /** The pool from which cards are summoned now. */
  get pool(): number {
    const { kid = 0 } = this.#info;
    // `kid` names a row of the award table, which names the pool. Without a matching row the pool
    // is 0.
    return sysData.sysCollection.collectionAwardRef.find(({ id }) => id === kid)?.pool ?? 0;
  }

  checkCollectionSummonRed(): boolean {
    return playerData.summonData.checkSummonRed(this.pool);
  }

  checkCollectionRed(): boolean {
    return (
      this.checkAllCollectionCanActive() ||
      this.checkAllCollectionCanUpgrade() ||
      this.checkCollectionSummonRed()
    );
  }

  /** With `hasEffects`, what the special effects have brought by now counts, too. */
  getCollectionAttr(hasEffects = false): AttrRecord {
    const { sysCollection } = sysData;
    const cards = [...this.collectionMap.values()];
    // Only cards in the map are passed on, so locked ones add nothing in spite of their starting
    // level of 1.
    const pairs = [
      ...cardAttributes(cards, sysCollection),
      ...(hasEffects ? effectAttributes(cards, sysCollection) : []),
    ];
    return StatsDataToAttr(entriesOf(pairs));
  }

  /** The best by quality, then by stars, then by level. */
  getHightestCollection(): Collection | undefined {
    const { collectionMap } = sysData.sysCollection;
    const rank = ({ id = 0, star = 0, level = 0 }: Collection) => [
      ...[collectionMap.get(id)?.quality ?? 0, star, level],
    ];
    const isBetter = (a: number[], b: number[]) => {
      // The first difference decides. [7, 1, 1] beats [6, 5, 30] at once by quality; [7, 2, 1]
      // beats [7, 1, 30] by stars. Equal ranks give -1, so neither is better and the earlier card
      // stays. An empty map gives undefined.
      const first = a.findIndex((value, i) => value !== b[i]);
      return first >= 0 && a[first]! > b[first]!;
    };
    return [...this.collectionMap.values()].reduce<Collection | undefined>(
      (best, card) => (!best || isBetter(rank(card), rank(best)) ? card : best),
      undefined,
    );
  }
}
