import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { activitiesOf, type Habit, opts } from '#tests/pace/habit';
import { BirdOption } from '../rows';

const { activityGenericGameBirdRef: rows = [], activityGenericGameBirdTaskRef: tasks = [] } = tables;
/** What somebody reaches who has practised, and the seconds that it takes. */
const SCORE = 20;
const FLIGHT = 40;

/** A flight that has begun in one round ends in the next. */
const flies: Habit = hero => {
  for (const type of [ACTIVITY_MODE_TYPE.BOBO_ADVENTURE, ACTIVITY_MODE_TYPE.BOBO_ADVENTURE_2])
    for (const actId of activitiesOf(hero, type)) {
      for (const { level, reward } of rows) {
        if (!opts(hero, actId, { opt: BirdOption.end, level, score: SCORE })) continue;
        for (const operValue of reward.keys())
          hero.ask('connector.gActivityHandler.onGetReward', { actId, operType: level, operValue });
      }
      for (const { id: taskId } of tasks) opts(hero, actId, { opt: BirdOption.claimTask, taskId });
      const level = 1 + (hero.visits.flights ?? 0);
      if (!opts(hero, actId, { opt: BirdOption.start, level })) continue;
      hero.visits.flights = level;
      hero.away += FLIGHT;
    }
};

export default [flies];
