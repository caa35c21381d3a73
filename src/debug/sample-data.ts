import { MsgCode } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeZero } from '#state/utils';

/** Items of all qualities with small and large counts, as long as a reward can get. */
export const rewards: { itemId: number; amount: number }[] = [
  { itemId: 1006, amount: 1_280 },
  { itemId: 1002, amount: 12_345_678 },
  { itemId: 1003, amount: 99_999 },
  { itemId: 1008, amount: 10 },
  { itemId: 3002, amount: 1 },
  { itemId: 4101, amount: 25 },
  { itemId: 21_112, amount: 1 },
];

export const pairs = rewards.map(({ itemId, amount }): [number, number] => [itemId, amount]);

/** On this device only: the server knows nothing of it. */
export function own(items: Record<number, number>): void {
  for (const [itemId, amount] of Object.entries(items)) playerData.bag.setPopNum(Number(itemId), amount);
}

/** In place of a request of `gameApi`: answers at once, both to the callback and by the promise. */
export const answering =
  (data?: object, code: MsgCode = MsgCode.OK) =>
  async (...args: unknown[]): Promise<never> => {
    const result = { code, data } as never;
    for (const arg of args) if (typeof arg === 'function') arg(result);
    return result;
  };

/** Shows something as players see it who have done the whole main line: most functions are open to them. */
export function afterMainLine(show: () => void): void {
  const { role } = playerData;
  const before = { ...role.taskStatus };
  const rows = sysData.sysCodex.getTaskArray(TaskType.main) ?? [];
  role.setTaskStatus(Object.fromEntries(rows.map(({ taskid }) => [taskid, -1])));
  show();
  for (const { taskid } of rows) delete role.taskStatus[taskid];
  role.setTaskStatus(before);
}

/** The activity runs since the day before yesterday, whatever the player has done. */
export function runActivity(actId: number): void {
  const { activityData } = playerData;
  const openTime = getTimeZero(getSecond()) - 2 * DAY;
  const endTime = openTime + 5 * DAY;
  const actType = sysData.sysActivity.activityConfigs.get(actId)!.modelId;
  const times = { openTime, endTime, closeTime: endTime, cycleTime: 0, redPoint: 0 };
  activityData.activityMap.set(actId, { actId, actType, ...times });
  activityData.activityOpenTimeMap.set(actId, openTime);
  activityData.activityTimeMap.set(actId, endTime);
}

/** High up, with the longest numbers. */
export function beGreat(): void {
  own({ 1001: 12_345_678 });
  Object.assign(playerData.role._roleData, { level: 88, titleLevel: 10 });
}
