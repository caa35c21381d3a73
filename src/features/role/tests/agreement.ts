/*
 * Compares the client's playerData with the server's player: career, number of changes and resets,
 * stamps and talents.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

export default ({ career, info, talents }: Player): void => {
  const { awakenData, role, talant } = playerData;
  const { history, resets, stamps } = career;
  expect([playerData.getRoleId(), role.zhuanzhiList.length, role.resetStauts]).toEqual([
    ...[info.roleType, history.length, resets],
  ]);
  const awakened = (awakenData.awakenData?.infos ?? []).map(({ id, iLv }) => [id, iLv]);
  expect(Object.fromEntries(awakened)).toEqual(stamps);
  // The server keys talents by id, the client by tree and seat, so each seat is translated first.
  // As objects, their order doesn't matter.
  const learnt = (talant.getData()?.infos ?? []).map(({ iType = 0, iPos = 0, iLv }) => [
    sysData.sysHero.findTalantId(iType, iPos)?.id,
    iLv,
  ]);
  expect(Object.fromEntries(learnt)).toEqual(talents);
};
