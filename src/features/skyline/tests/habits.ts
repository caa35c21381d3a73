/*
 * Plays the dice board for the pace runs, on each skyline activity that the hero has. Tasks are
 * claimed first, as they can bring dice; progress rewards come last, as they depend on the number
 * of rolls made.
 */
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { activitiesOf, type Habit, opts, repeat } from '#tests/pace/habit';
import { SkylineOption } from '../rows';

const { activityGenericSkylineRewardRef: rewards = [], activityGenericSkylineTaskRef: tasks = [] } = tables;
const { claimProgress, claimTask, roll, rollChosen } = SkylineOption;
const FARTHEST = 6;

const rollsDice: Habit = hero => {
  for (const actId of activitiesOf(hero, ACTIVITY_MODE_TYPE.SKYLINE)) {
    for (const { id } of tasks) opts(hero, actId, { opt: claimTask, id });
    repeat(() => opts(hero, actId, { opt: roll }));
    repeat(() => opts(hero, actId, { opt: rollChosen, dot: FARTHEST }));
    for (const { id } of rewards) opts(hero, actId, { opt: claimProgress, id });
  }
};

export default [rollsDice];
