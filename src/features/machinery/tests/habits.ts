/*
 * Plays the machinery activities for a simulated hero: in each it joins a round with multiplier 1,
 * then tries to research every node number, and hands the result of joining back to the outer
 * repeat.
 */
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { activitiesOf, type Habit, opts, repeat } from '#tests/pace/habit';
import { MachineOption } from '../rows';

/**
 * Nodes of different maps can share a number, so the set leaves one entry for each.
 */
const parts = [...new Set(tables.activityMachineryMapRef?.map(({ num }) => num))];

const researches: Habit = hero => {
  for (const actId of activitiesOf(hero, ACTIVITY_MODE_TYPE.MACHINE_ACTIVITY))
    repeat(() => {
      const hasJoined = opts(hero, actId, { opt: MachineOption.join, baseRate: 1 });
      for (const node of parts) repeat(() => opts(hero, actId, { opt: MachineOption.research, node }));
      return hasJoined;
    });
};

export default [researches];
