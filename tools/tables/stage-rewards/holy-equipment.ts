import {
  BRIGHT_HOLY_CHEST,
  GREAT_HOLY_CHEST,
  GREAT_HOLY_CHOICE,
  HOLY_CHEST,
  HOLY_CHOICE,
  HOLY_STONE,
  REFINING_STONE,
} from '#features/holy-equipment/items';
import type { StageRewards } from '../stage-tables';

/** What guards the way out of three chapters, one after the other. */
const chests = [HOLY_CHEST, BRIGHT_HOLY_CHEST, HOLY_CHOICE, GREAT_HOLY_CHEST, GREAT_HOLY_CHOICE];
const CHAPTERS_A_CHEST = 3;

/** What raises holy equipment, and chests with it at the end of a chapter. */
export default {
  from: 16,
  of({ level, chapter, isLast }) {
    if (!isLast) return [[HOLY_STONE, 5 + Math.floor(level / 2)]];
    const chest = chests[Math.floor((chapter + 1) / CHAPTERS_A_CHEST)] ?? GREAT_HOLY_CHOICE;
    return [[chest, 2], ...(chest === GREAT_HOLY_CHOICE ? [[REFINING_STONE, 3] as [number, number]] : [])];
  },
} satisfies StageRewards;
