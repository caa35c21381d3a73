import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';

/** As far as the client has asked for it. */
export default ({ manor }: Player): void => {
  const { record } = playerData.manorData;
  if (!record) return;
  expect({ lv: record.lv ?? 0, exp: record.exp ?? 0 }).toEqual({ lv: manor.lv, exp: manor.exp });
  expect(record.cell?.map(({ type = 0, time = 0 }) => ({ type, time }))).toEqual(
    manor.cells.map(({ type, time }) => ({ type, time })),
  );
  // A house whose time is up is higher by one; the client asks when it shows the manor again.
  const isDone = (time: number) => time > 0 && time <= getSecond();
  expect(record.builds?.map(({ lv = 0, time = 0 }) => lv + Number(isDone(time)))).toEqual(manor.builds);
};
