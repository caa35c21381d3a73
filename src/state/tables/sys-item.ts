import type { Configuration } from './configuration';

export interface ItemRow {
  id: number;
  /** Names of the careers' own forms, joined by commas, for items of type 13; so are their pictures. */
  name: string;
  /** An `ItemType`. */
  type: number;
  quality: number;
  /** 1 for what the bag lists, in the order of `showlevel` among equals. */
  show?: number;
  showlevel?: number;
  icon: string;
  /** Description. */
  manual: string;
  /** What it does, by type. Element 1 often names the thing that the item stands for. */
  effect?: number[];
  /** Contents of a box: item, amount, chance in units of 100,000. */
  effectExtra?: number[][];
  /** "1" for gems with a light around them. */
  Special?: string;
  /** Ids of item sources. */
  itemWay?: number[];
  /** Ids of item sources to spend it at. */
  jump?: number[];
}

/** A place where an item can be had. */
export interface ItemWayRow {
  id: number;
  title: string;
  desc: string;
  icon: string;
  /** A function id. */
  openId: number;
  /** Activities, one of which must run; for a screen with pages, the one that opens. */
  param1?: number[];
  /** Goods of the shop that open there. */
  goods?: number;
}

declare module './configuration' {
  interface Configuration {
    itemRef: ItemRow[];
    itemWay: ItemWayRow[];
  }
}

declare module '../sys-data' {
  interface SysData {
    sysItem: SysItemCfg;
  }
}

export class SysItemCfg {
  #items: ReadonlyMap<number, ItemRow>;
  #byEffect: ReadonlyMap<number, ItemRow>;
  #sources: ReadonlyMap<number, ItemWayRow>;

  constructor({ itemRef, itemWay }: Configuration) {
    this.#items = new Map(itemRef.map(row => [row.id, row]));
    this.#byEffect = new Map(
      itemRef.flatMap((row): [number, ItemRow][] =>
        row.effect?.[1] === undefined ? [] : [[row.effect[1], row]],
      ),
    );
    this.#sources = new Map(itemWay.map(row => [row.id, row]));
  }

  getItemCfg(id: number): ItemRow | undefined {
    return this.#items.get(id);
  }

  /** 0 for an unknown item. */
  qualityOf(id: number): number {
    return this.#items.get(id)?.quality ?? 0;
  }

  getAllItems(): ItemRow[] {
    return [...this.#items.values()];
  }

  getItemCfgByEffect(key: number): ItemRow | undefined {
    return this.#byEffect.get(key);
  }

  /** Where the item comes from or, without `isWay`, where it is spent. Nothing for an unknown item. */
  getItemSourceList(id: number, isWay = true): ItemWayRow[] | undefined {
    const item = this.#items.get(id);
    if (!item) return undefined;
    return ((isWay ? item.itemWay : item.jump) ?? []).flatMap(source => this.#sources.get(source) ?? []);
  }

  getItemSource(id: number): ItemWayRow | undefined {
    return this.#sources.get(id);
  }
}
