import { slot } from './slot';

/** What a way into a feature shows of it: the piece that the player uses, on the ground of its quality. */
export interface PieceInUse {
  /** For `setSprite`. */
  icon: string;
  quality?: number;
  /** In its corner, such as "+3". */
  note?: string;
}

type Ask = () => PieceInUse | undefined;

const pieces = slot<Ask>();

export function addInUse(added: Readonly<Record<number, Ask>>): void {
  for (const [functionId, ask] of Object.entries(added)) pieces.set(Number(functionId), ask);
}

export const inUse = (functionId: number): PieceInUse | undefined => pieces.get(functionId)?.();
