/*
 * Checks through a test client that one claim takes several finished tasks of the main line.
 */
import { expect, it } from 'vitest';
import { tables } from '#server/tables';
import { startTestClient } from '#server/testing/test-client';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';

const { alone_openBox, value_playerLevel } = TaskConditionType;

const mainLine = tables.taskRef.filter(({ type }) => type === TaskType.main);

it('whoever is ahead of the main line takes at once what he has done, and his next task lies ahead', () => {
  const game = startTestClient();
  game.start();
  const { info } = game.server.players.list[0]!;
  // Looks for a box task directly followed by a level task, far enough along that tasks are no
  // longer taken singly.
  const first = mainLine.findIndex(
    ({ eventConfig: [kind] }, i) =>
      i > 14 && kind === alone_openBox && mainLine[i + 1]?.eventConfig[0] === value_playerLevel,
  );
  const [boxes, level, next] = mainLine.slice(first);
  info.level = level!.eventConfig[1];
  // Marks everything before the box task as claimed, which makes it the first one left.
  info.taskStatus = Object.fromEntries(mainLine.slice(0, first).map(({ taskid }) => [taskid, -1]));
  // With each answer the server notes how far he is.
  game.answer('connector.equipHandler.getBoxInfo', {});
  const take = () => game.answer('connector.playerHandler.taskFinish', { taskId: boxes!.taskid });
  // The level is already reached, but while the boxes are missing neither task may be taken.
  expect(take()).toHaveProperty('errorCode');
  expect(info.taskStatus).not.toMatchObject({ [level!.taskid]: -1 });

  // Sets the progress to exactly what the box task asks for.
  info.taskStatus[boxes!.taskid] = boxes!.eventConfig[1]!;
  expect(take()).toMatchObject({
    taskStatus: { [boxes!.taskid]: -1, [level!.taskid]: -1, [next!.taskid]: 0 },
  });
});
