/*
 * Plays the feature through with server and client together: level 23 opens two functions, their
 * pop-ups follow each other, and one tap in the list claims both rewards. The steps build on one
 * another, since the claim needs the functions that the level has opened. At the end the claims of
 * both sides are compared.
 */
import { expect, test, vi } from 'vitest';
import { ActivityFunctionPreviewItem } from '#features/function-preview/function-preview-view';
import { nodeAt } from '#features/function-preview/preview-path';
import { contextOf } from '#server/context';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { startPlay } from '#tests/play/bench';
import { hasEntryDot } from '#ui/home/side/entry-dot';
import { HomeGuide } from '#ui/home/slots';

test('functions that open are told of one by one, and one tap claims for all of them', async () => {
  const play = await startPlay();
  await play.run(1);
  // Players who skip the guide get no pop-ups, so this mark has to go before anything opens.
  play.memory.delete('skip_new_player_guide');
  // The guides of so many functions would take their turns in between.
  vi.spyOn(play.find('homeView')!.getComponent(HomeGuide)!, 'exGuide').mockReturnValue();
  const button = play.find('functionPreviewBtn')!;
  expect(hasEntryDot(button)).toBe(false);
  const ways = [...sysData.sysActivity.activityFunctionPreviewPathConfigs.values()];
  // Each path in the table has to lead to a node; one that does not is listed in the failure by
  // its row.
  expect(ways.filter(({ name }) => !nodeAt(play.find('homeView')!, name))).toEqual([]);
  // Server and client each keep a level, so both are raised before the condition is reported as
  // reached.
  play.player.info.level = 23;
  playerData.role.setLv(23);
  contextOf(play.player).reach(TaskConditionType.value_playerLevel, 23);
  const told: string[] = [];
  const opened = vi.fn();
  overallEventTarget.on('NewFunctionOpen', opened);
  const tips = 'activityFunctionPreviewTips';
  for (const name of ['阵法副本', '幽暗城池']) {
    await play.until(() => !!play.find(tips) && play.text(tips).includes(name), `${name} is announced`, 5);
    told.push(name);
  }
  await play.until(() => !play.find(tips), 'the picture has flown to its button', 5);
  // Comparing the whole list of calls also proves that each id was sent just once, and in the
  // order of the previews.
  expect(opened.mock.calls).toEqual([[1018], [1019]]);
  // Ids follow from places in the announced list: fishing stands at index 17, and 1011 + 17 is
  // 1028. A function added before it would shift the number that the preview button relies on.
  expect(sysData.sysActivity.activityFunctionPreviewConfigs.get(1028)?.name).toBe('钓鱼');
  expect([told.length, hasEntryDot(button), play.text(button)]).toEqual([
    2,
    true,
    expect.stringContaining('阵法副本'),
  ]);

  const gems = play.player.items[1006] ?? 0;
  await play.tap(button, 0.5);
  await play.until(() => play.views().includes('activityFunctionPreview'), 'the list opens');
  await play.run(0.3);
  // The first task is still to be done, and so is the third.
  expect(play.text('activityFunctionPreview')).toContain('完成3个主线任务后开启');
  const [first] = play.find('activityFunctionPreview')!.getComponentsInChildren(ActivityFunctionPreviewItem);
  await play.tap(first!.propItem, 0.5);
  // Rewards in gold grow by place: 1018 has index 7 and gives 20 + 70 = 90, 1019 has index 8 and
  // gives 20 + 80 = 100, together 190.
  expect(play.player.items[1006]! - gems).toBe(190);
  expect([play.player.previews, playerData.systemForecast]).toEqual([[1018, 1019], '1018,1019']);
  await play.tap('rewardView/close', 0.3);
  await play.tap('activityFunctionPreview/back', 0.5);
  // Both open functions are claimed now and the others are still closed, so nothing lights the
  // dot.
  expect(hasEntryDot(button)).toBe(false);
});
