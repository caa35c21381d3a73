/*
 * Raises a player's level for experience and his title for its tasks. The two depend on each
 * other: the `lv` of the title caps the level, and a new title brings another cap, other
 * attributes and other tasks.
 */
import { type Attributes, type Feature, refuse, serve } from '#server/feature';
import { tasksByIds } from '#server/features/tasks/index';
import { giveAll, pay } from '#server/items';
import { tables } from '#server/tables';
import { beginTasks, endTasks } from '#server/tasks';
import { ItemIdStatic } from '#state/public-def/items';

/**
 * Finds nothing for a title level without a row. `attributes` and `tasks` then give nothing, and
 * the level cap is 0.
 */
const titleOf = (level = 1) => tables.titleRef.find(row => row.level === level);

/** Levels of the role, and the titles that allow them. */
export default {
  begin({ info }) {
    info.titleLevel ??= 1;
  },
  attributes: ({ info }): Attributes => Object.fromEntries(titleOf(info.titleLevel)?.attr ?? []),
  tasks: ({ info }) => tasksByIds(titleOf(info.titleLevel)?.task ?? []),
  services: [
    serve('connector.playerHandler.onLevelUp', player => {
      const { level = 1, titleLevel } = player.info;
      // A title with an `lv` of 10 lets level 9 rise to 10 and stops there.
      if (level >= (titleOf(titleLevel)?.lv ?? 0)) refuse('the title allows no higher level');
      const cost = tables.roleLevelRef[level - 1]!.consume;
      const [change] = pay(player, [ItemIdStatic.ItemIdExp, cost]);
      player.info.level = level + 1;
      return { items: [{ ...change, newAmountEx: level + 1 }] };
    }),
    serve('connector.playerHandler.titleUpgrade', player => {
      const { titleLevel = 1 } = player.info;
      const next = titleOf(titleLevel + 1) ?? refuse('the highest title');
      // The tasks of the old title are ended before `titleLevel` goes up, because `tasks` looks
      // them up by the current title. `beginTasks` comes after the change and so meets the new
      // one.
      const { taskStatus, rewards } = endTasks(player, tasksByIds(titleOf(titleLevel)!.task));
      player.info.titleLevel = titleLevel + 1;
      return {
        taskStatus: { ...taskStatus, ...beginTasks(player) },
        rewards: [...rewards, ...giveAll(player, [next.award])],
      };
    }),
  ],
} satisfies Feature;
