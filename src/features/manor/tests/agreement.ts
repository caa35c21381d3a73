import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/** As far as the client has asked for it. */
export default ({ manor }: Player): void => {
  const { record } = playerData.manorData;
  if (!record) return;
  expect({ lv: record.lv ?? 0, exp: record.exp ?? 0 }).toEqual({ lv: manor.lv, exp: manor.exp });
  expect(record.cell?.map(({ type = 0, time = 0 }) => ({ type, time }))).toEqual(
    manor.cells.map(({ type, time }) => ({ type, time })),
  );
  expect(record.builds?.map(({ lv }) => lv)).toEqual(manor.builds);
};
