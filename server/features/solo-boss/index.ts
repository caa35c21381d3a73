/*
 * Decides whether a reported win over a boss is believable, pays its award, and lets a player
 * collect the tries he has left in one sweep. Both requests and the player info go through
 * `soloOf`, which creates the record when it is missing and starts the tries afresh on a new day.
 * The highest boss beaten decides which one may be fought next and counts towards opening the
 * sweep.
 */
import { hasEarnedSweep, sweepable, triesLeft, type UseTimes } from '#features/solo-boss/ladder';
import { SysWildBoss } from '#features/wild-boss/sys-wild-boss';
import { mostDamage } from '#server/copies/damage';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { cardBonus } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID, type PRIVILEGE_EFFECT } from '#state/public-def/recharge';

declare module '#server/players' {
  interface Player {
    /** His way up the ladder. `day` is that of the wins, `wonAt` the server second of the last one. */
    solo?: { highest: number; day: number; used: Record<number, number>; wonAt: number };
  }
}

const sys = new SysWildBoss(tables);
const rules = sys.wildBossMainConfig;

/** Seconds that the way to a boss takes alone. */
const SHORTEST = 3;

function soloOf(player: Player, { now }: Context): NonNullable<Player['solo']> {
  player.solo ??= { highest: 0, day: 0, used: {}, wonAt: 0 };
  const today = dayNumber(now);
  // A new day replaces the used tries alone; `highest` and `wonAt` carry over.
  if (player.solo.day !== today) Object.assign(player.solo, { day: today, used: {} });
  return player.solo;
}

const rowOf = (id: number) => sys.getSoloBossConfigById(id) ?? refuse('no such boss');

const healthOf = (id: number): number => tables.monsterRef?.[rowOf(id).monsterId]?.hp ?? 0;

function canSweep(player: Player, highest: number): boolean {
  const effect = rules.soloBossSweepUnlock[1] as PRIVILEGE_EFFECT;
  // Two ways lead to the sweep: far enough up the ladder, or a card that gives this effect.
  return hasEarnedSweep(rules, highest) || cardBonus(player, PRIVILEGE_CARD_ID.LIFE_CARD, effect) > 0;
}

const textOf = (used: UseTimes): string => JSON.stringify(used);

/** Bosses for those who fight alone, one after the other. The client fights, and says only who has fallen. */
export default {
  needs: Functions.SOLO_BOSSES,
  playerInfo(player, context) {
    const { highest, used } = soloOf(player, context);
    return { soloBossMax: highest, soloBossUseTimes: textOf(used) };
  },
  services: [
    serve('connector.copyHandler.soloBossFightEnd', (player, { id }, context) => {
      const row = rowOf(id);
      const solo = soloOf(player, context);
      // With 4 as the highest, 5 may be fought and 6 may not. Lower ones can be fought again.
      if (id > solo.highest + 1) refuse('the one before has yet to fall');
      if (!row.open.every(condition => meets(player, condition))) refuse('it is closed');
      if (triesLeft(id, solo.used) === 0) refuse('enough for today');
      // The fight cannot have lasted longer than the time since the last win, nor longer than the
      // limit. A win at second 1000 reported again at 1002 gives 2 and is refused.
      const seconds = Math.min(rules.wildBossPveMaxTime, context.now - solo.wonAt);
      if (seconds < SHORTEST) refuse('nobody is so fast');
      const isWeak = context.totals(player).fightScore < row.leastScore;
      // The most damage the player could do in that time has to cover the boss's health.
      if (isWeak || mostDamage(player, seconds) < healthOf(id)) refuse('he is too weak');
      solo.used[id] = (solo.used[id] ?? 0) + 1;
      // A repeated win over a lower boss must not set the ladder back.
      solo.highest = Math.max(solo.highest, id);
      solo.wonAt = context.now;
      return { rewards: giveAll(player, row.award) };
    }),
    serve('connector.copyHandler.soloBossSweep', (player, _, context) => {
      const solo = soloOf(player, context);
      if (!canSweep(player, solo.highest)) refuse('the sweep is closed');
      const ids = sys.soloBossConfigList.map(({ id }) => id);
      const beaten = sweepable(ids, solo.highest, solo.used);
      if (beaten.length === 0) refuse('nobody is left today');
      // Worked out before the tries are marked as used, because `triesLeft` reads the same record.
      // An award of 5 with 2 tries left gives 10; after the loop below, the count would no longer
      // be there to multiply by.
      const rewards = beaten.flatMap(id =>
        rowOf(id).award.map(([item, amount]) => [item, amount * triesLeft(id, solo.used)] as const),
      );
      for (const id of beaten) solo.used[id] = (solo.used[id] ?? 0) + triesLeft(id, solo.used);
      return { useTimes: textOf(solo.used), rewards: giveAll(player, rewards) };
    }),
  ],
} satisfies Feature;
