import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { CrossArenaInfo } from './arena-api';
import { fetchTreasure } from './lottery/treasure';
import type { GradeRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    arenaData: ArenaData;
  }
}

export const CrossArenaState = { MATCH: 0, GRADING: 1, RECESS: 2 } as const;
export type CrossArenaState = (typeof CrossArenaState)[keyof typeof CrossArenaState];

/** What other screens have to know of both arenas, and of the lottery for what they bring. */
export class ArenaData {
  /** As it was fetched last. */
  crossArenaData: CrossArenaInfo | undefined;

  /** Tickets of the arena that can be held; boxes give none beyond them. */
  get maxTickets(): number {
    const { LIFE_CARD } = PRIVILEGE_CARD_ID;
    const more = playerData.activityRechargeData.cardBonus(LIFE_CARD, PRIVILEGE_EFFECT.TIAOZHAN_MAX);
    return sysData.sysArena.arenaData.everydayNum + more;
  }

  loginGetCrossArenaData = async (): Promise<void> => {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.CROSS_ARENA)) return;
    const info = await gameApi.arenaApi.getCrossArenaInfo(0, 10);
    if (info) this.crossArenaData = info;
  };

  // The arena across servers

  /** Without an answer nothing is known to go on there. */
  getCrossArenaType(info = this.crossArenaData): CrossArenaState {
    const { openTime = 0, closeTime = 0, fight = 0 } = info ?? {};
    const now = getSecond();
    if (now < openTime || now >= closeTime) return CrossArenaState.RECESS;
    const isGraded = fight >= sysData.sysArena.arenaData.orientationNum;
    return isGraded ? CrossArenaState.MATCH : CrossArenaState.GRADING;
  }

  /** Beyond the last grade it is still the last one. */
  getGradeRef(stage = 1): GradeRow | undefined {
    const { crossDanGradingRef } = sysData.sysArena;
    return crossDanGradingRef[Math.min(stage, crossDanGradingRef.length) - 1];
  }

  getRemainCAMatchTime({ closeTime = 0 }: CrossArenaInfo = {}): number {
    return Math.max(0, closeTime - getSecond());
  }

  getNextCAMatchStartTime({ nextOpenTime = 0 }: CrossArenaInfo = {}): number {
    return nextOpenTime - getSecond();
  }

  /** A ticket can be used, grading fights are left, or the player has yet to register. */
  getCrossArenaRed(): boolean {
    const { crossArenaData: info } = this;
    if (!info || !sysData.sysFuncOpen.IsOpenFunction(Functions.CROSS_ARENA)) return false;
    const type = this.getCrossArenaType(info);
    if (type === CrossArenaState.RECESS) return info.status !== 1;
    return type === CrossArenaState.GRADING || playerData.bag.getAmount(ItemIdStatic.ItemIdArenaAll) > 0;
  }

  /** A ticket can be used, or somebody has attacked the player. */
  getArenaRed(): boolean {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.ARENA)) return false;
    const attacks = playerData.redData.getRedDataByType(RedPointType.arenaBeFight);
    return attacks > 0 || playerData.bag.getAmount(ItemIdStatic.ItemIdArena) > 0;
  }

  // The weekly lottery

  getArenaTreasureBoxData = async (): Promise<void> => {
    if (sysData.sysFuncOpen.IsOpenFunction(Functions.ARENA)) await fetchTreasure();
  };

  /** The player can pay for a draw, and something is left to be won. */
  getTreasureBoxLotteryRed(): boolean {
    const box = sysData.sysArena.getArenaBoxByTimeId(playerData.treasureTimeId);
    if (!box || !sysData.sysFuncOpen.IsOpenFunction(Functions.ARENA)) return false;
    const [itemId, amount] = box.cost;
    return playerData.treasureGets.length <= box.reward.length && playerData.bag.getAmount(itemId) >= amount;
  }

  /** He could draw if he had chosen a great prize. */
  getTreasureBoxGreateRed(): boolean {
    return playerData.treasureGreatId === 0 && this.getTreasureBoxLotteryRed();
  }
}
