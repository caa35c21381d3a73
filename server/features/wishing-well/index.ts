/*
 * Runs the wishing well as an activity: `begin` sets up the player's record, `option` chooses the
 * great reward or draws, and `reward` hands out steps earned by spending. The record ties them
 * together: a draw needs the choice in `select`, counts the copies taken in `poolGet` and adds its
 * price to `consume`, which `reward` measures the steps against.
 */
import { type WellRecord, WishOption } from '#features/wishing-well/rows';
import {
  copiesLeft,
  getCurrGreatReward,
  getRaceCopies,
  nextStep,
  wellReader,
} from '#features/wishing-well/well';
import type { Run } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { groupBy } from '#state/utils/lists';

type WishRun = Run<WellRecord>;

/** All runs have the same rows so far. */
const TIME = 1;

const readWell = wellReader(tables);
const wellOf = ({ group, record }: WishRun) => readWell(group, record.timeId);

/** Each copy that the level can draw is as likely as the others. */
function draw(run: WishRun, levelId: number, times: number): object {
  // The checks come before `pay`, so a draw refused by them costs nothing and leaves the record as
  // it was.
  const { player, record, context } = run;
  if (run.isOver) refuse('the activity is over');
  if (times !== 1 && times !== 10) refuse('not so many at once');
  const well = wellOf(run);
  const level = well.levels.find(({ id }) => id === levelId) ?? refuse('no such level');
  const great = getCurrGreatReward(well, record) ?? refuse('a great reward has to be chosen first');
  if (getRaceCopies(well, record, level) < times) refuse('not so many are left');
  const [item, amount] = level.cost;
  const consumeItems = pay(player, [item, times * amount]);
  record.consume += times * amount;
  record.lvTimes[levelId] = (record.lvTimes[levelId] ?? 0) + times;
  const prizes = well.prizes.filter(({ id }) => level.pool.includes(id));
  // The weights are read anew for each pick, after the count of the last one went up. With 3
  // copies left of one prize and 1 of another, the first has a chance of 3 in 4; once it is drawn,
  // 2 in 3.
  const won = Array.from({ length: times }, () => {
    const prize = context.random.weighted(prizes, each => copiesLeft(record, each))!;
    record.poolGet[prize.id]![prize.index]!++;
    return prize.item;
  });
  const reward = giveAll(player, won);
  // The client knows it by its amount, so each one is told of by itself.
  for (const _ of won) if (context.random.hits(level.chance)) reward.push(...giveAll(player, [great]));
  return { data: record, consumeItems, reward };
}

/** A well with a limited number of prizes, and a great reward that the player chooses. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.WISH]: {
      begin({ group }) {
        const tiers = [...groupBy(readWell(group, TIME).prizes, ({ id }) => id)];
        // One zero for each prize, grouped by id: two prizes of id 3 give `{ 3: [0, 0] }`. `draw`
        // counts by `prize.index`, so that has to match the place in this list.
        const poolGet = Object.fromEntries(tiers.map(([id, prizes]) => [id, prizes.map(() => 0)]));
        return { timeId: TIME, select: 0, consume: 0, lvTimes: {}, poolGet, consumeGet: [] };
      },
      // Lit while the player can pay for one draw at the first level.
      isRed(run) {
        const [item, amount] = wellOf(run).levels[0]!.cost;
        return held(run.player, item) >= amount;
      },
      // `num` is the level's id for a draw, but a position counted from 1 for a choice. The
      // default 0 looks up index -1, finds nothing and is refused.
      option(run, { opt, num = 0, amount = 0 }) {
        if (opt === WishOption.draw) return draw(run, num, amount);
        if (opt !== WishOption.choose) refuse('no such operation');
        if (!wellOf(run).greatReward[num - 1]) refuse('no such reward');
        run.record.select = num;
        return { data: run.record };
      },
      reward(run, _, id) {
        const { player, record } = run;
        const step = nextStep(wellOf(run), record);
        // Only the step that `nextStep` names can be claimed. Claiming takes nothing off
        // `consume`, so conditions are measured against the total spent.
        if (step?.id !== id || record.consume < step.condition) refuse('not to be claimed');
        record.consumeGet.push(id);
        return giveAll(player, step.reward);
      },
    },
  },
} satisfies Feature;
