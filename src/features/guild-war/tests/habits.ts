import { mostDamage } from '#server/copies/damage';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { Habit } from '#tests/pace/habit';

const { BossFightTime } = tables.guildWarParametersRef;
const ROADS = [1, 2, 3];

/** He joins a road, builds, and fights the boss; the war itself takes place without him. */
const goesToWar: Habit = hero => {
  if (!hero.isOpen(Functions.GUILD_WAR)) return;
  const { id } = hero.player;
  const road = 1 + (id % ROADS.length);
  const isOnRoad = ROADS.some(each =>
    hero
      .ask('cross.crossGuildWarHandler.onSideRoadInfo', { road: each, guildId: hero.player.guildId })
      ?.list?.some(member => member.id === id),
  );
  if (!isOnRoad) hero.ask('cross.crossGuildWarHandler.onJoinSideRoad', { road });
  hero.ask('cross.crossGuildWarHandler.onGodEquipPlace', { road });
  const costNum = hero.held(ItemIdStatic.ItemGuildWarBuild);
  if (costNum > 0) hero.ask('cross.crossGuildWarHandler.onBuildCost', { costNum });
  // The fight that he has begun in the round before ends here.
  hero.ask('area.guildWarHandler.onWarBossFight', { hurt: mostDamage(hero.player, 1) });
  if (hero.ask('area.guildWarHandler.onBossFight', {})) hero.away += BossFightTime;
};

export default [goesToWar];
