import type { TaskRow } from '#features/tasks/sys-codex';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import { type Feature, refuse, serve } from '../feature';
import { giveAll } from '../items';
import type { Player } from '../players';
import { tables } from '../tables';

type Status = Record<number, number>;

const CLAIMED = -1;
const WORN = 1;

/** These count from when the task is set; of all others the player's state itself is the progress. */
const counted: ReadonlySet<number> = new Set([
  TaskConditionType.alone_openBox,
  TaskConditionType.alone_arenaFight,
]);

/** What can be seen of the player at any time. */
const seen: [condition: TaskConditionType, value: (player: Player) => number][] = [
  [TaskConditionType.value_playerLevel, ({ info }) => info.level ?? 1],
  [TaskConditionType.value_boxLevel, ({ info }) => info.boxLevel ?? 1],
  [TaskConditionType.system_equipDress, ({ equips }) => equips.filter(({ slot }) => slot === WORN).length],
];

const targetOf = ({ eventConfig }: TaskRow) => eventConfig.at(-1) ?? 0;

export const tasksByIds = (ids: readonly number[]): TaskRow[] =>
  tables.taskRef.filter(({ taskid }) => ids.includes(taskid));

/** The next task of the main line, and those of the player's title. */
function tasksOf({ info }: Player): TaskRow[] {
  const isLeft = ({ taskid }: TaskRow) => info.taskStatus?.[taskid] !== CLAIMED;
  const main = tables.taskRef.find(row => row.type === TaskType.main && isLeft(row));
  const title = tables.titleRef.find(({ level }) => level === info.titleLevel);
  return [...(main ? [main] : []), ...tasksByIds(title?.task ?? []).filter(isLeft)];
}

function setStatus({ info }: Player, changes: Status): Status {
  info.taskStatus = { ...info.taskStatus, ...changes };
  return changes;
}

/** Tasks that have just been set begin with what the player has reached already. */
export function beginTasks(player: Player): Status {
  const { taskStatus = {}, taskConditions = {} } = player.info;
  const fresh = tasksOf(player).filter(({ taskid }) => taskStatus[taskid] === undefined);
  const reached = ([condition = 0]: readonly number[]) =>
    counted.has(condition) ? 0 : (taskConditions[condition] ?? 0);
  return setStatus(
    player,
    Object.fromEntries(fresh.map(({ taskid, eventConfig }) => [taskid, reached(eventConfig)])),
  );
}

/** Their rewards, too, when the player has not taken them himself. */
export function endTasks(player: Player, rows: readonly TaskRow[]) {
  const left = rows.filter(({ taskid }) => player.info.taskStatus?.[taskid] !== CLAIMED);
  const isOpen = left.some(row => (player.info.taskStatus?.[row.taskid] ?? 0) < targetOf(row));
  if (isOpen) refuse('not done yet');
  const taskStatus = setStatus(player, Object.fromEntries(left.map(({ taskid }) => [taskid, CLAIMED])));
  const rewards = giveAll(
    player,
    left.flatMap(({ rewards }) => rewards),
  );
  return { taskStatus, rewards };
}

/** What the player is asked to do, and what it brings him. */
export default {
  begin(player) {
    const values = seen.map(([condition, value]) => [condition, value(player)]);
    player.info.taskConditions = { ...player.info.taskConditions, ...Object.fromEntries(values) };
    beginTasks(player);
  },
  answered(player, { reach }) {
    for (const [condition, value] of seen) reach(condition, value(player));
  },
  progress(player, condition, value, by) {
    const rows = tasksOf(player).filter(({ eventConfig }) => eventConfig[0] === condition);
    const now = ({ taskid }: TaskRow) =>
      counted.has(condition) ? (player.info.taskStatus?.[taskid] ?? 0) + by : value;
    return setStatus(player, Object.fromEntries(rows.map(row => [row.taskid, now(row)])));
  },
  services: [
    serve('connector.playerHandler.taskFinish', (player, { taskId }) => {
      const task = tasksOf(player).find(({ taskid }) => taskid === taskId) ?? refuse('no such task');
      const { taskStatus, rewards } = endTasks(player, [task]);
      return { taskStatus: { ...taskStatus, ...beginTasks(player) }, rewards };
    }),
  ],
} satisfies Feature;
