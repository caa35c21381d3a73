import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { clearedLevel } from '../copy-data';
import type { CopyRow } from '../rows';

/** Today's visits to the abyss. */
const ABYSS_VISITS = 5;
const NONE_LEFT = '#ff0000';

const tries = (left: number) => `挑战次数：${left > 0 ? left : `<color=${NONE_LEFT}>${left}</color>`}`;

const texts: Record<number, (row: CopyRow) => string> = {
  [FbId.tao]: ({ id }) => `第${clearedLevel(id)}关`,
  [FbId.tower]: ({ id }) => `第${clearedLevel(id)}层`,
};

/** How far the player has come in a mode without tickets, or how often he may still try it today. */
export function progressOf(row: CopyRow): string {
  return texts[row.id]?.(row) ?? '';
}
