import type { PlayerShow } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';

/** What everybody has. */
const PLAIN = 9001;
/** Its ornaments have a right side and a wrong one. */
const ONE_SIDED = 9004;

/** In the tables: there is none. */
export const NONE = '0';

type Pair<T> = readonly [first: T, second: T];

export interface BubbleLook {
  chatBg: string;
  fontColor: string;
  pattern: Pair<string>;
  effect: Pair<string>;
  /** The first ornament from the lower left corner, the second from the lower right one. */
  pos: readonly (readonly [x: number, y: number])[];
  /** Whether the ground and the ornaments are mirrored. */
  needFilp: boolean;
  needFilpPattern: boolean;
}

export function bubbleLookOf({ id, skins }: PlayerShow): BubbleLook {
  const isOwn = id === playerData.getPlayerId();
  const { bubbleConfigRef } = sysData.sysSet;
  const chosen = skins?.[SkinType.chat] || PLAIN;
  const row =
    bubbleConfigRef.find(look => look.id === chosen) ?? bubbleConfigRef.find(({ id }) => id === PLAIN)!;
  const own = { pattern: [row.pattern1, row.pattern2], effect: [row.effect1, row.effect2] } as const;
  if (isOwn)
    return {
      ...own,
      chatBg: row.pic1,
      fontColor: row.color1,
      pos: row.pos1 ?? [
        [-9, -9],
        [-9, -9],
      ],
      needFilp: row.id !== PLAIN,
      needFilpPattern: row.id !== PLAIN && row.id !== ONE_SIDED,
    };
  return {
    chatBg: row.pic2,
    fontColor: row.color2,
    pattern: row.pattern3 === NONE ? own.pattern : [row.pattern3, row.pattern4],
    effect: row.effect3 === NONE ? own.effect : [row.effect3, row.effect4],
    pos: row.pos2 ?? [
      [0, -9],
      [-16, -9],
    ],
    needFilp: false,
    needFilpPattern: false,
  };
}
