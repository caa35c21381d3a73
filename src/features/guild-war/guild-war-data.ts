import { GameRoute } from '#messages/game-route';
import type { FightRecord } from '#messages/records/fight-record';
import type { GuildWarAllocation, GuildWarDetail, RoadFight } from '#messages/records/guild-war';
import type { PlayerShow } from '#messages/records/player-show';
import type { ReplyOf } from '#messages/routes';
import { gameApi, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { type Lent, lend } from '#state/parts';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import {
  getLocalStorage,
  getSecond,
  getServerOpenDay,
  getWeekDay,
  isMarkedForToday,
  markForToday,
  setLocalStorage,
} from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { GuildWarStateEnum, Side } from './kinds';
import {
  lastCounted,
  type Period,
  periodAt,
  ROUND_SECONDS,
  ROUNDS,
  type RoundTimes,
  rewardGroup,
  roundTimes,
} from './timetable';
import { WarArtifacts } from './war-artifacts';
import { WarDots } from './war-dots';

declare module '#state/player-data' {
  interface PlayerData {
    guildWar: GuildWarData;
  }
}

/** Keys on this device. */
const INVITED = 'guild_war_pop_view_check';
const SHOWN = 'guild_war_result_shown';

export interface RoadMembers {
  road?: number;
  list?: PlayerShow[];
}

/** The result of a road on which nobody has stood against the guild. */
const ALONE = 3;

const counts = [
  ['l_up', 'l_mid', 'l_down'],
  ['r_up', 'r_mid', 'r_down'],
] as const;

/** How many players of a side stand on a road. */
export const countOn = (allocation: GuildWarAllocation, side: Side, road: number): number =>
  allocation[counts[side - 1]![road - 1]!] ?? 0;

type Battle = ReplyOf<'cross.crossGuildWarHandler.onGetFightInfo'>;

interface Detail extends GuildWarDetail {
  /** Of the day whose result the player has been shown. */
  open_dt?: number;
}

export interface GuildWarData extends Lent<WarArtifacts>, Lent<WarDots> {}

/** What the server has told of the war, and what follows from it. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: `lend` brings what the parts have
export class GuildWarData {
  /** By road. */
  warRoadData: Record<number, RoadMembers> = {};
  enemyWarRoadData: Record<number, RoadMembers> = {};
  guildWarDetail: Detail = {};
  guildWarEmbattle: GuildWarAllocation = {};
  /** Fights of each road, of the day that began at `reportsFrom`. */
  guildReportData: Record<number, FightRecord[]> = {};
  reportsFrom = 0;
  guildWarBattle: Battle = {};
  /** When the fight that is known began; -1 for none. */
  battleFrom = -1;
  /** When the fight began whose result is shown, or will be. */
  #resultOf = 0;
  buildLv = 0;
  buildExp = 0;
  recordList: string[] = [];

  constructor() {
    lend(this, new WarArtifacts(this), new WarDots(this));
  }

  // What the server says

  setGuildWarDetail(detail: GuildWarDetail): void {
    this.guildWarDetail = { ...detail, open_dt: this.guildWarDetail.open_dt };
  }

  /** The building of the own guild, which others raise as well. */
  setBuilding({ level = 0, exp = 0 }: { level?: number; exp?: number }): void {
    const before = this.buildLv;
    Object.assign(this, { buildLv: level, buildExp: exp });
    if (level !== before) overallEventTarget.emit('GuildWarBuildUpLv');
  }

  setGuildWarEmbattle(allocation: GuildWarAllocation): void {
    // What was known of another opponent is nothing of this one's.
    if (allocation.r_guildId !== this.guildWarEmbattle.r_guildId) {
      this.enemyWarRoadData = {};
      this.enemyWarRoadGodData = [];
    }
    this.guildWarEmbattle = allocation;
  }

  setGuildWarBattleInfo(progress: Battle): void {
    this.guildWarBattle = progress;
    this.battleFrom = this.getStartFightTime();
  }

  /** The fight of this war day has been told. */
  get hasBattle(): boolean {
    return this.battleFrom === this.getStartFightTime();
  }

  updateRoadData(side: Side, road: number, members: RoadMembers): void {
    (side === Side.own ? this.warRoadData : this.enemyWarRoadData)[road] = members;
  }

  setMyselfRoad(road: number): void {
    this.guildWarEmbattle.my_road = road;
  }

  getMyselfRoad(): number {
    return this.guildWarEmbattle.my_road ?? 0;
  }

  /** Of one side's guild; 0 without an opponent. */
  guildOf(side: Side): number {
    const { l_guildId = 0, r_guildId = 0 } = this.guildWarEmbattle;
    return side === Side.own ? l_guildId : r_guildId;
  }

  // The clock

  getCurPeriodAndLeftTime(): Period {
    return this.guildWarDetail.crossGroup === -1 ? [0, 0, 1] : periodAt(this.guildWarDetail, getSecond());
  }

  get phase(): GuildWarStateEnum | 0 {
    return this.getCurPeriodAndLeftTime()[0];
  }

  /** The war day that it is, until its result leaves the scene. */
  get #round(): RoundTimes | undefined {
    const { crossGroup, end_time: end = Number.POSITIVE_INFINITY } = this.guildWarDetail;
    const now = getSecond();
    if (crossGroup === -1 || now >= end) return undefined;
    return ROUNDS.map(round => roundTimes(this.guildWarDetail, round)).find(
      ({ match, next }) => match <= now && now < next,
    );
  }

  getStartFightTime(): number {
    const { fight = 0 } = this.#round ?? {};
    return fight <= getSecond() ? fight : 0;
  }

  /** Minutes that the present fight has taken, each of them a duel on each road. */
  get roundsOver(): number {
    const start = this.getStartFightTime();
    return start > 0 ? Math.max(0, Math.floor((getSecond() - start) / ROUND_SECONDS)) : 0;
  }

  // The fight

  roadFight(road: number): RoadFight {
    const { top, mid, down } = this.hasBattle ? this.guildWarBattle : {};
    return [top, mid, down][road - 1] ?? {};
  }

  getAllRoadRounds(): [top: number, middle: number, bottom: number] {
    return [1, 2, 3].map(road => this.roadFight(road).round ?? 0) as [number, number, number];
  }

  /** Of the first rounds of a road: how many the side has won, and 1 if there are no more. */
  getWinRounds(side: Side, road: number, rounds: number): [wins: number, finished: number] {
    if (!this.hasBattle || road < 1 || road > 3) return [0, 0];
    const { fight = [] } = this.roadFight(road);
    const wins = fight.slice(0, rounds).filter(({ status }) => status === side).length;
    return [wins, Number(rounds >= fight.length)];
  }

  /** 0 none, 1 won, 2 lost, 3 no opponent. It belongs to the side with more fighters left. */
  getGuildWarResult(road: number): number {
    if (!this.hasBattle || !this.guildOf(Side.other)) return 0;
    const [own, theirs] = [Side.own, Side.other].map(side => countOn(this.guildWarEmbattle, side, road));
    if (!theirs) return own ? ALONE : 0;
    const { round = 0, fight = [] } = this.roadFight(road);
    const [wins] = this.getWinRounds(Side.own, road, round);
    const lead = own! - (round - wins) - (theirs - wins);
    return lead === 0 ? (fight.at(-1)?.status ?? 0) : lead > 0 ? Side.own : Side.other;
  }

  /** Something can be told of its fight, also where nobody has stood against the guild. */
  isRoadKnown(road: number): boolean {
    return !!this.roadFight(road).round || this.getGuildWarResult(road) > 0;
  }

  /** Who stands on a road, the first fighter first; null for those of the other guild whom nobody may see. */
  lineOn(side: Side, road: number): readonly (PlayerShow | null)[] {
    const known = (side === Side.own ? this.warRoadData : this.enemyWarRoadData)[road]?.list ?? [];
    return side === Side.own ? known : [null, null, null, ...known];
  }

  getGuildWarReport(road: number): FightRecord[] | undefined {
    return this.reportsFrom === this.getStartFightTime() ? this.guildReportData[road] : undefined;
  }

  updateGuildWarReport(road: number, records: FightRecord[]): void {
    const from = this.getStartFightTime();
    if (this.reportsFrom !== from) this.guildReportData = {};
    this.reportsFrom = from;
    this.guildReportData[road] = records;
  }

  // The boss and the rewards

  /** It is there until all wait for the fight. */
  getChallengeBossLeftTime(): number {
    const [phase, left] = this.getCurPeriodAndLeftTime();
    return phase === GuildWarStateEnum.Adjust ? left : 0;
  }

  getCurRewardGroup(): number {
    return rewardGroup(getServerOpenDay(), getSecond());
  }

  // Requests

  /** Nothing when the server does not tell. If it refuses, the player reads why. */
  async getGuildWarTimeInfo(showTip = true): Promise<GuildWarDetail | undefined> {
    const result = await gameApi.request(GameRoute.area_guildWarHandler_onGuildWarDetail, {});
    const detail = replyOf(result);
    if (!detail) {
      const { errorMsg } = (result.data ?? {}) as { errorMsg?: string };
      if (showTip && errorMsg) viewManage.showTips(errorMsg);
      return undefined;
    }
    const { start_time: before } = this.guildWarDetail;
    this.setGuildWarDetail(detail);
    if (detail.start_time !== before) this.#beginWeek(before !== undefined);
    return detail;
  }

  /** The building begins anew, and what was left of its material is taken back. */
  #beginWeek(isNew: boolean): void {
    this.setBuilding({});
    void this.fetchBuilding();
    const [material = 0] = sysData.sysGuildWar.getGuildWarBuildCfg(1)?.cost[0] ?? [];
    if (isNew && playerData.bag.getAmount(material) > 0) gameApi.catchUp();
  }

  async fetchBuilding(): Promise<void> {
    const { guildId } = playerData.guild.isguild;
    if (!guildId || (this.guildWarDetail.crossGroup ?? -1) < 0) return;
    const info = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onBuildInfo, { guildId });
    if (info) this.setBuilding(info);
  }

  /** Who stands on all roads, as far as the player may know. */
  async fetchRoads(): Promise<void> {
    const fetch = async (side: Side, road: number) => {
      const guildId = this.guildOf(side);
      if (!guildId) return;
      const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onSideRoadInfo, { guildId, road });
      if (reply && guildId === this.guildOf(side)) this.updateRoadData(side, road, reply);
    };
    await Promise.all([1, 2, 3].flatMap(road => [fetch(Side.own, road), fetch(Side.other, road)]));
  }

  /** Both guilds of the day; nothing when the own one takes no part. */
  async fetchAllocation(): Promise<GuildWarAllocation | undefined> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onAllocationInfo, {});
    if (reply) this.setGuildWarEmbattle(reply);
    return reply ?? undefined;
  }

  /** Of one side's guild, also for views that the player has reached without the scene. */
  async findGuild(side: Side): Promise<number> {
    if (!this.guildOf(Side.own)) await this.fetchAllocation();
    return this.guildOf(side);
  }

  /** How the fight of the day goes, or has ended. */
  async fetchBattle(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGetFightInfo, {});
    if (reply) this.setGuildWarBattleInfo(reply);
  }

  /** Once a day, while the player has yet to choose a road, if he `isHere` to see it. */
  async checkGuildWardTipsView(isHere = () => true): Promise<boolean> {
    const detail = this.isOpen ? await this.getGuildWarTimeInfo() : undefined;
    if (!detail || !isHere()) return false;
    const canChoose = this.phase === GuildWarStateEnum.Sign || this.phase === GuildWarStateEnum.Adjust;
    if (!canChoose || detail.inRoad || isMarkedForToday(INVITED)) return false;
    markForToday(INVITED);
    return true;
  }

  /** Shows the result of the last war day, once on each device. */
  async checkOpenGuildWarResultView(): Promise<void> {
    const detail = this.guildWarDetail;
    // Guilds that take no part would be refused.
    if (!this.isOpen || (detail.crossGroup ?? -1) < 0 || viewManage.guideMask?.isGuide) return;
    // Nothing of this week is on show on Sundays.
    const day = getWeekDay() >= 2 && getWeekDay() <= 6 ? lastCounted(detail, getSecond()) : undefined;
    if (!day) return;
    const { fight } = roundTimes(detail, day);
    if (this.#resultOf === fight || this.#isShown(fight)) return;
    const result = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGetGuildWarResult, { day });
    if (!result?.list?.length || this.#resultOf === fight) return;
    this.#resultOf = fight;
    this.guildWarDetail.open_dt = result.open_dt ?? 0;
    greetings.add(Greeting.round, () => {
      setLocalStorage(this.#shownKey, String(fight));
      viewManage.shortLoad(DRD.viewObject.guildWarResultView, view => {
        view.show();
        view.initView(result);
      });
    });
  }

  get #shownKey(): string {
    return `${SHOWN}+${playerData.getPlayerId()}`;
  }

  #isShown(fight: number): boolean {
    return Number(getLocalStorage(this.#shownKey)) >= fight;
  }
}
