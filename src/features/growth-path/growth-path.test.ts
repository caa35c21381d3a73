import { expect, it } from 'vitest';
import type { Configuration } from '#state/tables/configuration';
import { stageProgress } from './progress';
import { SysOpenActivity } from './sys-open-activity';

it.each([
  [0, 0],
  [1, 0.1],
  [2, 0.2],
  [4, 0.4],
  [9, 0.9],
  [10, 1],
  [12, 1],
])('%i finished tasks fill %f of the bar', (finished, progress) => {
  const stages = [2, 4, 6, 8, 10].map(condit => ({ condit }));
  expect(stageProgress(finished, stages)).toBeCloseTo(progress);
});

it('keeps tasks and gifts by their days', () => {
  const gift = (id: number, type: number, price: number) => ({ id, type, cost: [1, price] });
  const growth = new SysOpenActivity({
    OpenactivityTaskRef: [
      { taskId: 1, type: 1 },
      { taskId: 2, type: 14 },
    ],
    activityGiftRef: [gift(1, 1, 6), gift(2, 1, 0), gift(3, 2, 0)],
  } as unknown as Configuration);
  expect([growth.totalDayNum, growth.totalTaskNum]).toEqual([14, 2]);
  expect(growth.getActivityGiftListByDay(1).map(({ id }) => id)).toEqual([2, 1]);
  expect(growth.dayToFreeActivityGiftRef.get(1)?.map(({ id }) => id)).toEqual([2]);
  expect(new SysOpenActivity({} as Configuration).totalDayNum).toBe(0);
});
