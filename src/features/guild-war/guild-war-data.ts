import { GameRoute } from '#messages/game-route';
import type { FightRecord } from '#messages/records/fight-record';
import type { GuildWarAllocation, GuildWarDetail, RoadFight } from '#messages/records/guild-war';
import type { PlayerShow } from '#messages/records/player-show';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { type Lent, lend } from '#state/parts';
import { playerData } from '#state/player-data';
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
  /** When the fight that is known began. */
  battleFrom = 0;
  buildLv = 0;
  buildExp = 0;
  recordList: string[] = [];

  constructor() {
    lend(this, new WarArtifacts(this), new WarDots(this));
  }

  // What the server says

  setGuildWarDetail(detail: GuildWarDetail): void {
    const { consumeItems = [] } = detail;
    this.guildWarDetail = { ...detail, open_dt: this.guildWarDetail.open_dt };
    this.buildLv = detail.buildLv ?? 0;
    this.godRoadStatus = detail.godRoad ?? 0;
    this.godRoadStatusTime = detail.godTime ?? 0;
    if (consumeItems.length > 0) void playerData.bag.resultData(consumeItems);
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
    return this.battleFrom > 0 && this.battleFrom === this.getStartFightTime();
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
    const { crossGroup = -1 } = this.guildWarDetail;
    return crossGroup === -1 ? [0, 0, 1] : periodAt(this.guildWarDetail, getSecond());
  }

  get phase(): GuildWarStateEnum | 0 {
    return this.getCurPeriodAndLeftTime()[0];
  }

  /** The war day that it is, until its result leaves the scene. */
  get #round(): RoundTimes | undefined {
    const { crossGroup = -1 } = this.guildWarDetail;
    const now = getSecond();
    if (crossGroup === -1) return undefined;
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

  /** 0 none, 1 won, 2 lost, 3 no opponent. */
  getGuildWarResult(road: number): number {
    return this.roadFight(road).result ?? 0;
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

  /** Nothing when the server does not tell. */
  async getGuildWarTimeInfo(): Promise<GuildWarDetail | undefined> {
    const detail = await gameApi.ask(GameRoute.area_guildWarHandler_onGuildWarDetail, {});
    if (detail) this.setGuildWarDetail(detail);
    return detail ?? undefined;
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

  /** Once a day, while the player has yet to choose a road. */
  async checkGuildWardTipsView(): Promise<boolean> {
    if (!this.isOpen || !(await this.getGuildWarTimeInfo())) return false;
    if (!this.getCanJoinGuildWarRed() || isMarkedForToday(INVITED)) return false;
    markForToday(INVITED);
    return true;
  }

  /** Shows the result of the last war day, once on each device. */
  async checkOpenGuildWarResultView(): Promise<void> {
    const detail = this.guildWarDetail;
    if (!this.isOpen || viewManage.guideMask?.isGuide) return;
    // Nothing of this week is on show on Sundays.
    const day = getWeekDay() >= 2 && getWeekDay() <= 6 ? lastCounted(detail, getSecond()) : undefined;
    if (!day) return;
    const { fight } = roundTimes(detail, day);
    if ((detail.open_dt ?? 0) >= fight || this.#isShown(fight)) return;
    const result = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGetGuildWarResult, { day });
    if (!result?.list?.length) return;
    const { open_dt = 0 } = result;
    this.guildWarDetail.open_dt = open_dt;
    greetings.add(Greeting.round, () => {
      setLocalStorage(this.#shownKey, String(open_dt));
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
