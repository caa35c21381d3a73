import { PullValue } from '#features/fishing/rules';
import { tables } from '#server/tables';
import { CommonTeamType } from '#state/public-def/cross-server';
import type { Habit } from '#tests/pace/habit';

const TEAM = { serverId: 0, teamType: CommonTeamType.CrossFishPlay };

/** Casts whenever the line is out of the water, with the free tickets of the day, and spends what the fish bring. */
const fishes: Habit = hero => {
  const { fishing } = hero.player;
  if (!hero.ask('cross.crossTeamHandler.getSelfTeamList', TEAM)?.own) {
    hero.ask('cross.crossTeamHandler.createTeam', TEAM);
    hero.ask('cross.crossFishingHandler.startTeamFishing', {});
  }
  if (fishing.cast) hero.ask('cross.crossFishingHandler.pullPlayerFishing', { pullValue: PullValue.Good });
  if (fishing.waiting === 0) hero.ask('connector.playerHandler.addFishingTime', { preUsed: 1 });
  hero.ask('cross.crossFishingHandler.startPlayerFishing', {});
  if (fishing.bag.length > 0) hero.ask('connector.playerHandler.sellFishList', { fishInfoList: fishing.bag });
  for (const { id: fishType } of tables.fishBookRef)
    hero.ask('connector.playerHandler.activeFishCollection', { fishType });
};

export default [fishes];
