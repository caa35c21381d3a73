import { Slot } from './slot';

/** What a way into a feature shows of it: the piece that the player uses, on the ground of its quality. */
export interface PieceInUse {
  /** For `setSprite`. */
  icon: string;
  quality?: number;
  /** Of what moves: the model to show in place of the picture, and its size for `setModel`. */
  model?: { path: string; size: number };
  /** In its corner, such as "+3". */
  note?: string;
}

type Ask = () => PieceInUse | undefined;

export const piecesInUse = new Slot<Ask>();

export const inUse = (functionId: number): PieceInUse | undefined => piecesInUse.get(functionId)?.();
