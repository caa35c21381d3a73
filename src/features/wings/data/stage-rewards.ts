import type { StageRewards } from '#features/stages/data/stage-tables';
import {
  CUSTOM_WING,
  ETERNAL_WING_CHOICE,
  GREAT_CUSTOM_WING,
  GREAT_WING_CHOICE,
  SUPREME_WING_CHOICE,
  WING_CHOICE,
  WING_DUST,
} from '#features/wings/items';
import { Functions } from '#state/public-def/functions';
import { WING_BOX } from '#state/public-def/materials';

/** What the end of a chapter brings, from that chapter on. When wings open, players are at about the twentieth. */
const gifts = [
  { from: 0, gift: WING_BOX },
  { from: 2, gift: WING_CHOICE },
  { from: 5, gift: GREAT_WING_CHOICE },
  { from: 8, gift: CUSTOM_WING },
  { from: 11, gift: GREAT_CUSTOM_WING },
  { from: 27, gift: ETERNAL_WING_CHOICE },
  { from: 42, gift: SUPREME_WING_CHOICE },
];

/** What strengthens wings, and gifts with pieces at the end of a chapter. */
export default {
  [Functions.WINGS]({ level, chapter, isLast }) {
    if (!isLast) return [[WING_DUST, 5 + Math.floor(level / 4)]];
    return [[gifts.findLast(({ from }) => from <= chapter)!.gift, 2]];
  },
} satisfies StageRewards;
