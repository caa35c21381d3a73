import { StartPlace } from '#features/host-rewards/start-place';
import type { HostRewardRow } from '#features/host-rewards/sys-seven-sign';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';

interface Starts {
  /** On which the game was started from there. */
  days: number;
  /** The last of them, numbered as `dayNumber` does. */
  last: number;
  /** Ids of the rewards that he has. */
  rewards: number[];
}

declare module '#server/players' {
  interface Player {
    starts: { sideBar: Starts; desktop: Starts };
  }
}

/** Of the side bar there is one reward. */
function placeOf({ starts }: Player, place: number): { starts: Starts; rows: readonly HostRewardRow[] } {
  if (place === StartPlace.sideBar)
    return { starts: starts.sideBar, rows: tables.sideAwardRef?.slice(0, 1) ?? [] };
  if (place === StartPlace.desktop) return { starts: starts.desktop, rows: tables.desktopAwardRef ?? [] };
  return refuse('no such place');
}

const none = (): Starts => ({ days: 0, last: 0, rewards: [] });

/** Rewards for starting the game from the side bar of the host, or from the desktop. */
export default {
  begin(player) {
    player.starts ??= { sideBar: none(), desktop: none() };
  },
  services: [
    serve('connector.playerHandler.ttLoginInfo', (player, { loginType }, { now }) => {
      if (loginType !== StartPlace.other) {
        const { starts } = placeOf(player, loginType);
        const today = dayNumber(now);
        if (starts.last !== today) Object.assign(starts, { last: today, days: starts.days + 1 });
      }
      const { sideBar, desktop } = player.starts;
      return {
        reward_1: sideBar.rewards.join(','),
        reward_2: desktop.rewards.join(','),
        day_1: sideBar.days,
        day_2: desktop.days,
      };
    }),
    serve('connector.playerHandler.ttLoginReward', (player, { loginType, day }) => {
      const { starts, rows } = placeOf(player, loginType);
      const row = rows.find(({ task }) => task === day) ?? refuse('no such reward');
      if (starts.days < row.task) refuse('more days are needed');
      if (starts.rewards.includes(row.id)) refuse('claimed before');
      starts.rewards.push(row.id);
      return { rewards: giveAll(player, row.reward) };
    }),
  ],
} satisfies Feature;
