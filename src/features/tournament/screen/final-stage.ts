import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { Finalist } from '#messages/records/tournament';
import { MsgCode } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import type { EventPayloads } from '#state/event-payloads';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { OccuPationPVPEventPush, OccupationPVPTimeStage } from '../kinds';
import { runningWins } from '../matches';
import { LOCAL_SESSIONS, OccupationPVPStageTag, type StageRecord } from '../stages';
import { ContentPanel } from './content-panel';
import { type Fighter, FighterSeat } from './fighter-seat';
import { SessionReplays } from './session-replays';

/** What the panel shows of the match. */
export const MatchState = { waiting: 0, fighting: 1, bye: 2 } as const;

const titles = ['', '八强赛', '四强赛', '决赛'];

/** The finals of the own server as they happen: one match, with those who are left. */
export class OccupationPVPFinalStage extends ContentPanel {
  comState = ref(CommonStateSwitch);
  txtTitle = ref(Label);
  /** The session. */
  txtRound = ref(Label);
  /** Over the list of finalists. */
  txtStage = ref(Label);
  scrollView = ref(ScrollView);
  pfItem = ref(Prefab);
  /** Until the fight, and until the round ends. */
  txtCountdown = ref(Label);
  txtCountdownNext = ref(Label);
  nodePlayerA = ref(FighterSeat);
  nodePlayerB = ref(FighterSeat);
  endTime = 0;
  endTimeNext = 0;
  xScrollView: XScrollView | null = null;
  readonly replays = new SessionReplays(this, () => {
    overallEventTarget.emit('OccPvPFightPlayEnd');
    void this.reqInfo();
    this.showReport();
  });

  override onLoad(): void {
    this.xScrollView = new XScrollView(this.scrollView);
  }

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('OccPvPStageInfo', this.#noticeCame);
    on('OccPvPEventPush', this.#pushCame);
    this.schedule(this.updateTime, 1);
  }

  #noticeCame = (notice: EventPayloads['OccPvPStageInfo'][0]): void => {
    const { FinalRaceFightStart, FinalRaceFightEnd, FinalRaceEnd } = OccupationPVPTimeStage;
    if (notice?.stage === FinalRaceFightStart) {
      this.updateInfo();
      this.showReport();
    } else if (notice?.stage === FinalRaceFightEnd) void this.reqInfo();
    else if (notice?.stage === FinalRaceEnd) this.unschedule(this.updateTime);
  };

  #pushCame = async ({ event }: EventPayloads['OccPvPEventPush'][0]): Promise<void> => {
    const { AREA_OCC_PVP_FINALS_NEW_ROUND, AREA_OCC_PVP_FINALS_FIGHT_RESULT } = OccuPationPVPEventPush;
    if (event === AREA_OCC_PVP_FINALS_NEW_ROUND) await this.reqInfo();
    if (event !== AREA_OCC_PVP_FINALS_FIGHT_RESULT) return;
    await this.reqInfo();
    await this.getReport();
  };

  /** The host shows this panel. Whoever comes during a fight sees the session that is on. */
  override async onShowContent(): Promise<void> {
    await this.reqInfo();
    if (this.valid && this.#stage.stage === OccupationPVPStageTag.FinalRaceFight) await this.getReport();
  }

  async reqInfo(): Promise<void> {
    await playerData.occupationPVPData.getAreaOccPvPFinalsWatchInfo();
    if (this.valid) this.updateInfo();
  }

  get #stage(): StageRecord<OccupationPVPStageTag> {
    return playerData.occupationPVPData.getStageByTime(getSecond());
  }

  updateInfo(): void {
    const { stage, endTime = 0, round = 0 } = this.#stage;
    const { occupationPVPData: data } = playerData;
    const times = data.getFinalPVPRoundTime(data.pvpFinalsInfo?.raceTime ?? 0, round);
    this.comState.state =
      stage === OccupationPVPStageTag.FinalRaceWait ? MatchState.waiting : MatchState.fighting;
    this.endTime = endTime;
    this.endTimeNext = round > 0 ? times.endTime : 0;
    this.updateSession();
    this.updateSupport();
    this.updatePlayer();
    this.updateTime();
    this.updateList();
  }

  updateTime = (): void => {
    const now = getSecond();
    this.txtCountdown.text = `${Math.max(0, this.endTime - now)}秒`;
    this.txtCountdownNext.text = `${Math.max(0, this.endTimeNext - now)}秒`;
    if (this.replays.sessionEndTime > now) return;
    this.updateSession();
    this.updatePlayer();
    this.showReport();
  };

  updateSession(): void {
    const record = this.#stage;
    const { occupationPVPData: data } = playerData;
    const { round = 0 } = record;
    const times = data.getFinalPVPRoundTime(data.pvpFinalsInfo?.raceTime ?? 0, round);
    this.replays.update(round > 0 ? times : { ...times, session: [] }, getSecond());
    this.updateTitle(record);
  }

  updateTitle({ round = 0, session }: StageRecord<OccupationPVPStageTag>): void {
    const isFinal = session !== undefined;
    const title = isFinal ? (titles[round] ?? '') : '';
    this.txtTitle.text = title;
    this.txtStage.text = title && `${title}名单`;
    this.txtRound.text = isFinal ? `第${session}场` : '';
  }

  getPlayerInfo(): (Fighter | undefined)[] {
    const {
      opponents = [],
      opponentlist = [],
      resultlist = [],
      assistlist = [],
    } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    const ids = [opponents[0] ?? 0, opponents[1] ?? 0];
    const wins = runningWins(resultlist, LOCAL_SESSIONS);
    return ids.map((id, i) => {
      if (id <= 0) return undefined;
      // Those who are there stand in the list without gaps.
      const info = opponentlist[i === 1 && ids[0]! > 0 ? 1 : 0];
      return { id, info, assist: assistlist[i] ?? 0, winCount: wins[i]!, hasOpponent: ids[1 - i]! > 0 };
    });
  }

  updatePlayer(): void {
    const [left, right] = this.getPlayerInfo();
    if (!left || !right) this.comState.state = MatchState.bye;
    this.nodePlayerA.show(left, this.replays.sessionIndex, true);
    this.nodePlayerB.show(right, this.replays.sessionIndex, false);
  }

  // Supporters

  updateSupport(): void {
    const { opponents = [], option = 0 } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    const isFight = opponents.length >= 2 && !opponents.includes(0);
    const isOwn = opponents.includes(playerData.getPlayerId());
    const isOpen = isFight && !isOwn && this.#stage.stage === OccupationPVPStageTag.FinalRaceWait;
    const [reward] = sysData.sysOccupationPVP.occupationPVPParameter.occupationPVPSupportRewards;
    for (const [i, seat] of [this.nodePlayerA, this.nodePlayerB].entries()) {
      seat.support.active = isOpen;
      seat.btn_support.checked = option === i + 1;
      seat.showReward(reward!);
    }
  }

  btnSupportClick = oneAtATime(async (_event: unknown, side: string): Promise<void> => {
    const { occupationPVPData: data } = playerData;
    if (data.pvpFinalsWatchInfo?.option) viewManage.showTips('本场比赛已支持');
    else {
      const { code } = await data.getAssistAreaOccPvPFinalsWatchInfo(side === 'playerA' ? 0 : 1);
      if (code === MsgCode.OK) viewManage.showTips('支持成功');
    }
    // Also after a refusal: the tap has ticked it.
    if (this.valid) this.updateSupport();
  });

  // Fights

  async getReport(): Promise<void> {
    this.replays.clear();
    const { occupationPVPData: data } = playerData;
    const { opponents: [first = 0, second = 0] = [], round = 0 } = data.pvpFinalsWatchInfo ?? {};
    if (!first || !second) return;
    const { code, data: reply } = await data.getAreaOccPvPFinalsReplayInfo(round, first);
    if (code !== MsgCode.OK || !this.valid) return;
    this.replays.keep(round, reply.replaylist ?? []);
    // The present session has begun before its record was there.
    this.showReport();
  }

  showReport(): void {
    const { round, stage } = this.#stage;
    if (stage === OccupationPVPStageTag.FinalRaceFight) void this.replays.show(round);
  }

  // Finalists

  updateList(): void {
    const { playerlist = [], round = 1 } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    this.xScrollView?.showRows(playerlist, this.pfItem, OccupationPVPFinalStageItem, (row, player) =>
      row.setData(player, (player.process ?? 0) < round - 1),
    );
  }
}

const processNames = ['八强', '四强', '决赛', '冠军'];

/** A finalist, and how far he has come. */
export class OccupationPVPFinalStageItem extends Component {
  txtName = ref(Label);
  txtState = ref(Label);
  comHead = ref(CommonHead);
  colorIn = '#3f9b45';
  colorOut = '#a2713f';

  setData({ id, name = '', head, roleType, process = 0 }: Finalist, isOut: boolean): void {
    this.txtName.text = plainText(name);
    this.txtState.text = isOut ? '已淘汰' : this.getProcessName(process);
    this.txtState.color = isOut ? this.colorOut : this.colorIn;
    this.comHead.init(id, head, 0, roleType);
  }

  getProcessName(process: number): string {
    return processNames[process] ?? '';
  }
}
