import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { checkMultiTaskTwoCondition } from '#state/tables/task-conditions';

/** The text lists ids; one that is part of a longer id counts too. */
const isPreviewClaimed = (id: number): boolean => playerData.systemForecast.includes(String(id));

/** Functions that open later: first what can be claimed for them, last what has been. */
export function functionPreviews() {
  const entries = [...sysData.sysActivity.activityFunctionPreviewConfigs.values()].map(row => ({
    row,
    isGet: isPreviewClaimed(row.Id),
    isFinished: checkMultiTaskTwoCondition(row.eventConfig, row.otherEventConfig),
  }));
  const waiting = entries.filter(({ isGet }) => !isGet);
  return [
    ...waiting.filter(({ isFinished }) => isFinished),
    ...waiting.filter(({ isFinished }) => !isFinished),
    ...entries.filter(({ isGet }) => isGet),
  ];
}

export type FunctionPreviewEntry = ReturnType<typeof functionPreviews>[number];

export function checkFunctionPreviewRed(): boolean {
  return functionPreviews().some(({ isGet, isFinished }) => !isGet && isFinished);
}
