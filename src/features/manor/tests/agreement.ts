import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { buildTimers } from '../rows';

/** As far as the client has asked for it. */
export default ({ cycles, manor }: Player): void => {
  const { record } = playerData.manorData;
  if (!record) return;
  expect({ lv: record.lv ?? 0, exp: record.exp ?? 0 }).toEqual({ lv: manor.lv, exp: manor.exp });
  expect(record.cell?.map(({ type = 0, time = 0 }) => ({ type, time }))).toEqual(
    manor.cells.map(({ type, time }) => ({ type, time })),
  );
  // A house whose time is up is higher by one; both sides raise it when they look at it next.
  const heightOf = (lv = 0, time = 0) => lv + Number(time > 0 && time <= getSecond());
  expect(record.builds?.map(({ lv, time }) => heightOf(lv, time))).toEqual(
    manor.builds.map((lv, i) => heightOf(lv, cycles[buildTimers[i]!])),
  );
};
