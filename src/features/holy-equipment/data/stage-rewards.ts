import {
  GREAT_HOLY_CHEST,
  GREAT_HOLY_CHOICE,
  GREAT_HOLY_STONE,
  HOLY_CHOICE,
  REFINING_STONE,
} from '#features/holy-equipment/items';
import { LOWEST_QUALITY, POSITIONS, TOP_QUALITY } from '#features/holy-equipment/sys-holy-equip';
import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { BRIGHT_HOLY_CHEST, HOLY_CHEST, HOLY_STONE } from '#state/public-def/materials';
import { finestPiece, plainPiece } from './holy-equipment-tables';

/** What guards the way out of three chapters, one after the other. */
const chests = [HOLY_CHEST, BRIGHT_HOLY_CHEST, HOLY_CHOICE, GREAT_HOLY_CHEST, GREAT_HOLY_CHOICE];
const CHAPTERS_A_STEP = 3;

/** Every third boss wears a piece, mostly worse than those out of chests: material for strengthening and refining. */
const STAGES_A_PIECE = 3;
/** The last ones, from this chapter on, wear the best that there is. */
const FINEST_FROM = 50;

function pieceAt(stage: number, chapter: number): number {
  const position = POSITIONS[(stage / STAGES_A_PIECE) % POSITIONS.length]!;
  if (chapter >= FINEST_FROM) return finestPiece(position, TOP_QUALITY);
  return plainPiece(position, Math.min(TOP_QUALITY, LOWEST_QUALITY + Math.floor(chapter / CHAPTERS_A_STEP)));
}

/** What raises holy equipment, and chests with it at the end of a chapter. */
export default {
  [Functions.HOLY_EQUIPMENT]({ stage, level, chapter, isLast }) {
    const stones: ItemPair = [HOLY_STONE, 5 + Math.floor(level / 2)];
    if (!isLast) return stage % STAGES_A_PIECE === 0 ? [stones, [pieceAt(stage, chapter), 1]] : [stones];
    const chest = chests[Math.floor((chapter + 1) / CHAPTERS_A_STEP)] ?? GREAT_HOLY_CHOICE;
    const refining: ItemPair[] = chest === GREAT_HOLY_CHOICE ? [[REFINING_STONE, 3]] : [];
    return [[chest, 2], [GREAT_HOLY_STONE, 1 + chapter], ...refining];
  },
} satisfies StageRewards;
