import { sysData } from '#state/sys-data';
import type { TFRandomRow } from '../rows';
import { drawn } from './tf-fight-term-mgr';
import type { TFGameData } from './tf-game-data';
import { TFSpriteData } from './tf-sprite-data';

/** Offers for money have no tiles, and fairies that have been merged once. */
export const OfferMode = { usual: 0, advanced: 1 } as const;
export type OfferMode = (typeof OfferMode)[keyof typeof OfferMode];

/** Makes the pieces of the board. */
export class Pieces {
  constructor(readonly data: TFGameData) {}

  getSpriteByType(type: number, level: number): TFSpriteData {
    const ref = this.data.spriteRefs.find(each => each.type === type) ?? null;
    const { shape = [[0, 0]] } = sysData.sysTFGame.haloElfRef.get(type)?.[0] ?? {};
    return new TFSpriteData({ type, level, ref, shapes: shape });
  }

  getTileByShapeType(shapeType: number): TFSpriteData {
    const { shape = [[0, 0]] } = sysData.sysTFGame.getRandomRef(shapeType) ?? {};
    return new TFSpriteData({ type: this.data.tileTypeId, isTile: true, shapeType, shapes: shape });
  }

  /** One level up; `anchorIndex` is -1 in the tray. */
  getUpgradeSprite(type: number, level: number, anchorIndex: number): TFSpriteData {
    const piece = this.getSpriteByType(type, level + 1);
    return Object.assign(piece, { id: this.data.getNewId(), anchorIndex });
  }

  /** What the row offers, or what one of the present rows does. Without an id. */
  randomTile(row?: TFRandomRow): TFSpriteData {
    const pool = this.data.elfRandomPoolRefs;
    return this.#pieceOf(row ?? pool[drawn(pool, ({ weight }) => weight)]!);
  }

  #pieceOf({ Mark, id2 }: TFRandomRow, level = 1): TFSpriteData {
    return Mark === 0 ? this.getTileByShapeType(id2) : this.getSpriteByType(Mark, level);
  }

  /** From the listed rows, or from all that are in the pool now. */
  addNewTile(count: number, list?: readonly number[]): TFSpriteData[] {
    const rows = list?.flatMap(id2 => sysData.sysTFGame.getRandomRef(id2) ?? []);
    return Array.from({ length: count }, () => {
      const piece = this.randomTile(rows?.[drawn(rows, ({ weight }) => weight)]);
      return Object.assign(piece, { id: this.data.getNewId() });
    });
  }

  getNewSprite(count: number, mode: OfferMode = OfferMode.usual): TFSpriteData[] {
    if (mode === OfferMode.usual) return this.addNewTile(count);
    const rows = this.data.elfRandomPoolRefs.filter(({ Mark }) => Mark > 0);
    return Array.from({ length: count }, () => {
      const piece = this.#pieceOf(rows[drawn(rows, ({ weight }) => weight)]!, 2);
      return Object.assign(piece, { id: this.data.getNewId() });
    });
  }

  /** What the guide offers, row by row. */
  getNewAssignElf(list: readonly number[]): TFSpriteData[] {
    return list.flatMap(id2 => this.addNewTile(1, [id2]));
  }
}
