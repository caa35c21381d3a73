import { copyLevelOf } from '#features/teams/kinds';
import type { AssistInfo } from '#messages/records/team-copy';
import type { ReplyOf } from '#messages/routes';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { ticketsOfDay } from './ticket-limit';

declare module '#state/player-data' {
  interface PlayerData {
    copyData: CopyData;
  }
}

const { CopyTypeSingle, CopyTypeTeam } = CopyType;
const { Day0_copySingleAd, Day0_copySingleItem, Day0_copyTeamItem, Day0_copyTypeTeam } = CycleOperType;

/** Tickets that can still be had today: for nothing, and each for a video. */
export interface TicketsLeft {
  free: number;
  ad: number;
}

/** Tickets of a day. */
export function ticketLimit(copyId: number): number {
  const row = sysData.sysCopy.getCopyRefById(copyId);
  return row
    ? ticketsOfDay(row, (card, effect) => playerData.activityRechargeData.cardBonus(card, effect))
    : 0;
}

/** Levels of a copy that the player has cleared. */
export const clearedLevel = (copyId: number): number => playerData.role._roleData.copyLevel?.[copyId] ?? 0;

/** For a fight there. */
export function hasTicket(copyId: number): boolean {
  const { item } = sysData.sysCopy.getCopyRefById(copyId) ?? {};
  return !item || playerData.bag.getAmount(item) > 0;
}

/** Copies whose tickets the player fetches himself each day. Those of all others come with time. */
const fetched: readonly number[] = [CopyTypeTeam, CopyTypeSingle];

/** There is room for another ticket, which comes by itself. */
export function awaitsTicket(copyId: number): boolean {
  const { item = 0 } = sysData.sysCopy.getCopyRefById(copyId) ?? {};
  return item > 0 && !fetched.includes(copyId) && playerData.bag.getAmount(item) < ticketLimit(copyId);
}

/** For the hub, where a red point beside no tickets at all would seem wrong. */
export const freeTickets = ({ free }: TicketsLeft): string => (free > 0 ? `可免费领取${free}张门票` : '');

/** What the copies keep for one login. How far the player has come stands in his role. */
export class CopyData {
  /** Of the abyss, as the server tells it; read for the tries that are left. */
  copyAbyssData: ReplyOf<'area.areaCopyHandler.bossCopyShowInfo'> | null = null;
  /** Members of the player's team who only help, and win nothing. */
  copyTeamAssistData: { assistInfoList?: readonly AssistInfo[] } | null = null;
  copyTeamLv = 1;
  copyTeamMatchStatus = 0;
  /** When the search for members began, in server seconds. */
  copyTeamMatchStart = 0;
  /** By player, the second until which he cannot be invited again. */
  copyTeamInvite: Map<number, number> | null = null;
  /** The second until which nobody can be. */
  copyTeamLastInvite = 0;
  readonly copyInviteCD = 3;
  /** The second until which reminders to be ready or to start have to wait. */
  copyTipsCDEndTime = 0;
  /** The highest level of the team copy that the player has seen. */
  copyTeamNewLevel = 1;
  /** Its teams live on the cross server. */
  readonly copyTeamServerId = 0;

  get inviteCD(): number {
    return Math.max(0, Math.ceil(this.copyTeamLastInvite - getSecond()));
  }

  /** The player has left his team. */
  resetCopyTeam(): void {
    this.copyTeamAssistData = null;
    this.copyTeamLv = 1;
    this.copyTeamMatchStatus = 0;
    this.copyTeamInvite = null;
  }

  refreshCopyTeam(): void {
    const team = playerData.teamData.getTeam(CommonTeamType.TeamCopy);
    if (team) this.copyTeamLv = copyLevelOf(team) ?? this.copyTeamLv;
  }

  // Invitations

  isHasInvite(playerId: number): boolean {
    return (this.copyTeamInvite?.get(playerId) ?? 0) > getSecond();
  }

  enableInvite(): boolean {
    return this.copyTeamLastInvite <= getSecond();
  }

  setInvite(playerId: number): void {
    this.copyTeamLastInvite = getSecond() + this.copyInviteCD;
    this.copyTeamInvite ??= new Map();
    this.copyTeamInvite.set(playerId, this.copyTeamLastInvite);
  }

  /** All of them without a player. */
  clearInvite(playerId?: number): void {
    if (playerId === undefined) this.copyTeamInvite = null;
    else this.copyTeamInvite?.delete(playerId);
  }

  // Levels of the team copy

  getCopyTeamMaxLv(): number {
    // Here a level can also open on day 0, which is always.
    return sysData.sysCopy.getMaxLevel(CopyTypeTeam, clearedLevel(CopyTypeTeam), 0);
  }

  initCopyTeamNewLevel(): void {
    this.copyTeamNewLevel = this.getCopyTeamMaxLv();
  }

  setCopyTeamNewLevel(level: number): void {
    this.copyTeamNewLevel = Math.max(this.copyTeamNewLevel, level);
  }

  // Tickets

  getCopyTeamTicketLimitEveryDay(): number {
    return ticketLimit(CopyTypeTeam);
  }

  getCopyTeamAddTicket(): TicketsLeft {
    const limit = this.getCopyTeamTicketLimitEveryDay();
    return ticketsLeft(CopyTypeTeam, limit, Day0_copyTeamItem, Day0_copyTypeTeam);
  }

  getCopyYyfxTicketLimitEveryDay(): number {
    return ticketLimit(CopyTypeSingle);
  }

  getCopyYyfxAddTicket(): TicketsLeft {
    const limit = this.getCopyYyfxTicketLimitEveryDay();
    return ticketsLeft(CopyTypeSingle, limit, Day0_copySingleItem, Day0_copySingleAd);
  }
}

function ticketsLeft(copyId: CopyType, limit: number, taken: number, watched: number): TicketsLeft {
  const { advertisementCound = 0 } = sysData.sysCopy.getCopyRefById(copyId) ?? {};
  const { cycle } = playerData;
  return {
    free: Math.max(0, limit - cycle.getCysNum(taken)),
    ad: Math.max(0, advertisementCound - cycle.getCysNum(watched)),
  };
}
