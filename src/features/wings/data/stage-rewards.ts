import type { StageRewards } from '#features/stages/data/stage-tables';
import {
  CUSTOM_WING,
  GREAT_CUSTOM_WING,
  GREAT_WING_CHOICE,
  WING_CHOICE,
  WING_DUST,
} from '#features/wings/items';
import { Functions } from '#state/public-def/functions';
import { WING_BOX } from '#state/public-def/materials';

/** At the end of three chapters, one after the other. */
const gifts = [WING_BOX, WING_CHOICE, GREAT_WING_CHOICE, CUSTOM_WING, GREAT_CUSTOM_WING];
const CHAPTERS_A_GIFT = 3;

/** What strengthens wings, and gifts with pieces at the end of a chapter. */
export default {
  [Functions.WINGS]({ level, chapter, isLast }) {
    if (!isLast) return [[WING_DUST, 5 + Math.floor(level / 4)]];
    return [[gifts[Math.floor((chapter + 1) / CHAPTERS_A_GIFT)] ?? GREAT_CUSTOM_WING, 2]];
  },
} satisfies StageRewards;
