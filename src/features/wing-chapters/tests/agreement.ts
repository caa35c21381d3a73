/*
 * Checks that the passed nodes of the client's open chapter are those the server derives from its
 * own record; without a chapter that is open and explored, nothing is compared.
 */
import { expect } from 'vitest';
import { passedNodes, rows } from '#server/features/wing-chapters/chapters';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ wingChapters }: Player): void => {
  const { chapterDetail } = playerData.wingLevelData;
  const chapter = rows.getLevelConf(chapterDetail?.id ?? 0);
  const explored = wingChapters?.[chapter?.id ?? 0];
  if (chapter && explored) expect(chapterDetail?.passNode ?? []).toEqual(passedNodes(chapter, explored));
};
