import { Component } from '#engine/component';
import type { ShopRow } from './shop/shop-row';

/** A guild's flag. The guild feature derives its own from this. */
export abstract class GuildFlag extends Component {
  abstract init(ground: number, sign: number): void;
}

/** Points new players to goods. The tutorial derives its own from this and puts it beside a shop view. */
export abstract class ShopGuide extends Component {
  abstract checkGuide(shopType: number, rows: readonly ShopRow[]): void;
  abstract exeGuide(shopType: number, row: ShopRow): void;
}
