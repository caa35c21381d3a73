/*
 * Checks the order of the previews, their dot and their entrance against small tables with
 * conditions that are met or unmet. Claims are put in as the text systemForecast, which is all
 * that the claim check reads.
 */
import { expect, it } from 'vitest';
import { Functions } from '#state/public-def/functions';
import { isEntranceShown } from '#state/testing/entrance';
import { MET, put, putTables, startStage, UNMET } from '#state/testing/stage';
import { checkFunctionPreviewRed, functionPreviews } from './previews';

it('what can be claimed comes first, what has been comes last', () => {
  startStage().login();
  const preview = (Id: number, condition: number[]) => [Id, { Id, eventConfig: [condition] }] as const;
  const rows = [preview(1, MET), preview(2, UNMET), preview(3, MET)];
  putTables({ sysActivity: { activityFunctionPreviewConfigs: new Map(rows) } });
  const state = () => [functionPreviews().map(({ row }) => row.Id), checkFunctionPreviewRed()];
  put({ systemForecast: '1' });
  // 3 is met and unclaimed, so it leads and lights the dot; 1 is met as well but claimed.
  expect(state()).toEqual([[3, 2, 1], true]);
  put({ systemForecast: '1,3' });
  expect(state()).toEqual([[2, 1, 3], false]);
});

it('the entrance goes with the last preview; an id that is part of a longer one counts as claimed', () => {
  startStage().login();
  putTables({
    sysActivity: { activityFunctionPreviewConfigs: new Map([[12, { Id: 12, eventConfig: [MET] }]]) },
  });
  put({ systemForecast: '1' });
  expect(isEntranceShown(Functions.PREVIEW)).toBe(true);
  // The text 7,123 contains 12 within 123, while the text 1 before it does not contain 12.
  put({ systemForecast: '7,123' });
  expect(isEntranceShown(Functions.PREVIEW)).toBe(false);
});
