import type { Node } from '#engine/node';
import type { ReplyOf } from '#messages/routes';
import type { OpenedView } from '../ports';
import type { FunctionOpenId } from '../public-def/functions';
import type { PieceInUse } from './in-use';
import { Slot } from './slot';

/** All that the server shows of another player. */
export type PlayerDetails = ReplyOf<'area.areaHandler.getPlayerDetailShow'>;

/** What the details of another player show of one feature: a picture, which a tap explains. */
export interface PlayerBlock {
  /** The block is there once this function has a screen. */
  functionId: FunctionOpenId;
  /** Blocks stand in this order. */
  place: number;
  /** Stands below the picture. */
  name: string;
  /** Nothing while the player has none: the block is locked then. */
  piece(details: PlayerDetails): PieceInUse | undefined;
  /** For what is more than a picture: fills the holder, which is empty and lies over the ground of the quality. */
  draw?(details: PlayerDetails, holder: Node): void;
  /** `view` is that of the details; a view that takes its place is opened by `show(view)`. */
  open?(details: PlayerDetails, view: OpenedView): void;
}

export const ofOthers = new Slot<PlayerBlock, readonly PlayerBlock[]>();

export const playerBlocks = (): PlayerBlock[] => [...ofOthers.values()].sort((a, b) => a.place - b.place);
