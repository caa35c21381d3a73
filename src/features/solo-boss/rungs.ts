import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { hasEarnedSweep, sweepable, triesLeft } from './ladder';

/** What can be done with a boss of the ladder. */
export const RungState = { locked: 1, done: 2, open: 3 } as const;
export type RungState = (typeof RungState)[keyof typeof RungState];

/** A boss of the ladder as the player finds it. */
export interface Rung {
  bossId: number;
  layer: number;
  /** Wins that are left today. */
  clgtime: number;
  state: RungState;
  award: readonly ItemPair[];
}

const highest = (): number => playerData.soloBossMax ?? 0;

function stateOf(bossId: number, clgtime: number): RungState {
  const row = sysData.sysWildBoss.getSoloBossConfigById(bossId);
  if (!row || bossId > highest() + 1 || !checkMutilTask(row.open)) return RungState.locked;
  return clgtime > 0 ? RungState.open : RungState.done;
}

/** In the order of the table. */
function rungs(): Rung[] {
  return sysData.sysWildBoss.soloBossConfigList.map(({ id, award }, index) => {
    const clgtime = triesLeft(id, playerData.soloBossUseTimes);
    return {
      bossId: id,
      layer: index + 1,
      clgtime,
      state: stateOf(id, clgtime),
      award,
    };
  });
}

/** First who can be fought, the strongest of them in front; then who comes next, and who is beaten for today. */
export function sortingSoloBossInfo(): Rung[] {
  const all = rungs();
  const order = [RungState.open, RungState.locked, RungState.done];
  const sorted = order.flatMap(state => all.filter(rung => rung.state === state));
  const strongest = sorted.findLast(({ state }) => state === RungState.open);
  return strongest ? [strongest, ...sorted.filter(rung => rung !== strongest)] : sorted;
}

/** By how far the player has come, or by his card. */
export function checkSweepIsOpen(): boolean {
  const { wildBossMainConfig } = sysData.sysWildBoss;
  if (hasEarnedSweep(wildBossMainConfig, highest())) return true;
  const [, effect] = wildBossMainConfig.soloBossSweepUnlock;
  return playerData.activityRechargeData.cardBonus(PRIVILEGE_CARD_ID.LIFE_CARD, effect) > 0;
}

export const toSweep = (): number[] =>
  sweepable(
    sysData.sysWildBoss.soloBossConfigList.map(({ id }) => id),
    highest(),
    playerData.soloBossUseTimes,
  );

/** The strongest that he can beat has yet to be beaten today, or all of them can be swept. */
export function isSoloBossWaiting(): boolean {
  if (checkSweepIsOpen()) return toSweep().length > 0;
  return (
    stateOf(Math.max(1, highest()), triesLeft(highest(), playerData.soloBossUseTimes)) === RungState.open
  );
}
