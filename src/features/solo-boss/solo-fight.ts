import type { Vec3 } from '#engine/vec3';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';

function count(bossId: number): void {
  const { soloBossUseTimes: used, soloBossMax = 0 } = playerData;
  playerData.soloBossUseTimes = { ...used, [bossId]: (used[bossId] ?? 0) + 1 };
  playerData.soloBossMax = Math.max(soloBossMax, bossId);
}

/** Where the hero and the boss meet, by turns. */
const maps = ['meadow', 'forest', 'desert', 'snow', 'volcano', 'night'];

/**
 * The hero against a boss of the ladder. Only a win is told, and costs one of the tries of today; `won` runs when it is
 * counted.
 */
export function fightSoloBoss(bossId: number, won: () => void): Promise<CopyHelper | null> {
  const { sysMonster, sysWildBoss } = sysData;
  const monsterId = Number.parseInt(sysWildBoss.getSoloBossConfigById(bossId)?.monsterId ?? '', 10);
  const report = async (fight: CopyHelper, from: Vec3) => {
    // Without an answer the next connection tells whether it counts: asked again, the server would count it twice.
    const reply = replyOf(await gameApi.bossApi.requestSoloBossFightEnd(bossId));
    if (!reply) {
      fight.end();
      return;
    }
    count(bossId);
    won();
    const { rewards = [] } = reply;
    await fight.dropRewards(rewards, from);
    fight.end();
    showCommonReward(rewards);
  };
  return openCopyFight({
    title: sysMonster.findMonsterById(monsterId)?.name ?? '',
    seconds: sysWildBoss.wildBossMainConfig.wildBossPveMaxTime,
    map: maps[bossId % maps.length],
    monsterGroups: [[[monsterId, 1, 1]]],
    winCallback: (fight, boss) => void report(fight, { ...boss.node.worldPosition }),
  });
}
