import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { CollectionBookRow, CollectionLevelRow, CollectionRow, CollectionStarRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysCollection: SysCollection;
  }
}

/** The cards that can be collected, with their levels and stars, and the books that they fill. */
export class SysCollection {
  readonly collectionRef: readonly CollectionRow[];
  readonly collectionUpgradeRef: readonly CollectionLevelRow[];
  readonly collectionStarRef: readonly CollectionStarRow[];
  readonly collectionBookRef: readonly CollectionBookRow[];
  readonly collectionAwardRef: Configuration['collectionAwardRef'];
  readonly collectionMap: ReadonlyMap<number, CollectionRow>;
  /** Cards by the items that unlock them. */
  readonly collectionItemMap: ReadonlyMap<number, number>;
  /** By card; star 1 first. */
  readonly collectionStarMap: ReadonlyMap<number, readonly CollectionStarRow[]>;
  /** By card; level 1 first. */
  readonly collectionLevelMap: ReadonlyMap<number, readonly CollectionLevelRow[]>;
  /** The tiers of each book, the lowest first. */
  readonly collectionBookTypeMap: ReadonlyMap<number, readonly CollectionBookRow[]>;

  constructor(configuration: Configuration) {
    this.collectionRef = configuration.collectionRef;
    this.collectionUpgradeRef = configuration.collectionUpgradeRef;
    this.collectionStarRef = configuration.collectionStarRef;
    this.collectionBookRef = configuration.collectionBookRef;
    this.collectionAwardRef = configuration.collectionAwardRef;
    this.collectionMap = new Map(this.collectionRef.map(row => [row.id, row]));
    this.collectionItemMap = new Map(this.collectionRef.map(({ id, itemId }) => [itemId, id]));
    this.collectionStarMap = groupBy(this.collectionStarRef, ({ id }) => id);
    this.collectionLevelMap = groupBy(this.collectionUpgradeRef, ({ id }) => id);
    this.collectionBookTypeMap = groupBy(this.collectionBookRef, ({ type }) => type);
  }

  getCollectionMaxLevel(id: number): number {
    return this.collectionLevelMap.get(id)?.length ?? 0;
  }

  getCollectionMaxStar(id: number): number {
    return this.collectionStarMap.get(id)?.length ?? 0;
  }

  levelRow(id: number, level: number): CollectionLevelRow | undefined {
    return this.collectionLevelMap.get(id)?.[level - 1];
  }

  starRow(id: number, star: number): CollectionStarRow | undefined {
    return this.collectionStarMap.get(id)?.[star - 1];
  }

  /** The first tier of a book names the cards that it shows. */
  checkCollectionHasBook(id: number): boolean {
    return [...this.collectionBookTypeMap.values()].some(([first]) => first?.condition.includes(id));
  }
}
