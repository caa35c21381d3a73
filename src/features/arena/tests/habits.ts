/*
 * Gives simulated players two habits in the arena: fighting as long as tickets last, and choosing
 * a main prize before drawing from the lottery.
 */
import { ItemIdStatic } from '#state/public-def/items';
import { type Habit, repeat } from '#tests/pace/habit';

/** As long as there are tickets, against the weakest of those offered. */
const fightsOthers: Habit = hero => {
  const { player } = hero;
  repeat(() => {
    if (!player.items[ItemIdStatic.ItemIdArena]) return false;
    if (!hero.ask('area.arenaHandler.arenaEnemyList', {})) return false;
    // Read only after the list has been asked for; the position sent below is that of this last
    // entry.
    const enemyId = player.arena.offered.at(-1);
    return (
      !!enemyId &&
      hero.ask('area.arenaHandler.arenaFight', { enemyPos: player.arena.offered.length - 1, enemyId })
    );
  });
};

const drawsPrizes: Habit = hero => {
  hero.ask('connector.playerHandler.arenaLotterySelect', { select: 1 });
  repeat(() => hero.ask('connector.playerHandler.arenaLotteryGet', {}));
};

export default [fightsOthers, drawsPrizes];
