/*
 * Keeps which level rewards the player has, and derives from it what the dot, the entrance and the
 * page show. An answer from the server replaces the list, a claim in the view adds to it, and the
 * checks compare it with the rows of sysLevelWelfare.
 */
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';

declare module '#state/player-data' {
  interface PlayerData {
    levelWelfareData: LevelWelfareData;
  }
}

/** In yuan. */
export const yuanOf = (itemId: number): number => (sysData.sysItem.getItemCfg(itemId)?.effect?.[1] ?? 0) / 10;

export class LevelWelfareData {
  levelWelfareInfo: ReplyOf<'connector.playerHandler.lvRewardInfo'> | undefined;
  /** Ids of the rewards that the player has. */
  gets: number[] = [];

  /** Without an answer what is known stays. */
  async updateLevelWelfInfo(): Promise<void> {
    const reply = await gameApi.activityApi.lvRewardInfo();
    if (!reply) return;
    this.levelWelfareInfo = reply;
    // Without the filter an empty string would become the id 0.
    this.gets = (reply.gets ?? '').split(',').filter(Boolean).map(Number);
    tellRed(RedPointType.levelWelfare);
  }

  checkLevelWefareGetReward(id: number): boolean {
    return this.gets.includes(id);
  }

  /**
   * At level 15 the row for level 10 can be claimed until its id is in gets, and the row for level
   * 20 can't. A role without a level counts as 0.
   */
  canClaim({ id, LV }: { id: number; LV: number }): boolean {
    return LV <= (playerData.role._roleData.level ?? 0) && !this.checkLevelWefareGetReward(id);
  }

  /** What the rewards are worth apiece, of those that the player has and of the others. */
  getLevelWefareRewardInfo(): { getReward: number; lessReward: number } {
    const sum = { getReward: 0, lessReward: 0 };
    for (const { id, award } of sysData.sysLevelWelfare.lvWelfareAwardRef)
      sum[this.checkLevelWefareGetReward(id) ? 'getReward' : 'lessReward'] += yuanOf(award[0]);
    return sum;
  }

  checkLevelWelfareRed(): boolean {
    return sysData.sysLevelWelfare.lvWelfareAwardRef.some(row => this.canClaim(row));
  }
}
