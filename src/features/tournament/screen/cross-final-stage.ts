import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { CrossFinalist, TournamentMatch } from '#messages/records/tournament';
import { MsgCode } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import type { EventPayloads } from '#state/event-payloads';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getTimeTxt } from '#state/utils';
import { getSecond } from '#state/utils/server-time';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { CrossOccPVPEventPush, OccPVPCrossTimeStage } from '../kinds';
import { runningWins } from '../matches';
import { CROSS_SESSIONS, OccPVPCrossStageTag, type StageRecord } from '../stages';
import { ContentPanel } from './content-panel';
import { type Fighter, FighterSeat } from './fighter-seat';
import { MatchState } from './final-stage';
import { SessionReplays } from './session-replays';

const titles = ['', '第一轮', '第二轮', '第三轮'];

/** The finals across servers as they happen: the first match of each round, with all who have come so far. */
export class OccupationPVPCrossFinalStage extends ContentPanel {
  comState = ref(CommonStateSwitch);
  txtTitle = ref(Label);
  txtRound = ref(Label);
  scrollView = ref(ScrollView);
  pfItem = ref(Prefab);
  txtCountdown = ref(Label);
  txtCountdownNext = ref(Label);
  nodePlayerA = ref(FighterSeat);
  nodePlayerB = ref(FighterSeat);
  endTime = 0;
  endTimeNext = 0;
  xScrollView: XScrollView | null = null;
  readonly replays = new SessionReplays(this, () => {
    overallEventTarget.emit('CrossOccPvPFightPlayEnd');
    void this.reqInfo();
    this.showReport();
  });

  override onLoad(): void {
    this.xScrollView = new XScrollView(this.scrollView);
  }

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('CrossOccPvPStageInfo', this.#noticeCame);
    on('CrossOccPvPEventPush', this.#pushCame);
    this.schedule(this.updateTime, 1);
  }

  #noticeCame = (notice: EventPayloads['CrossOccPvPStageInfo'][0]): void => {
    const { FinalFightStart, FinalFightEnd, FinalEnd } = OccPVPCrossTimeStage;
    if (notice?.stage === FinalFightStart) {
      this.updateInfo();
      this.showReport();
    } else if (notice?.stage === FinalFightEnd) void this.reqInfo();
    else if (notice?.stage === FinalEnd) this.unschedule(this.updateTime);
  };

  #pushCame = async ({ event }: EventPayloads['CrossOccPvPEventPush'][0]): Promise<void> => {
    const { CROSS_OCC_PVP_THIRD_MATCH_OPPONENT, CROSS_OCC_PVP_THIRD_FIGHT_RESULT } = CrossOccPVPEventPush;
    if (event === CROSS_OCC_PVP_THIRD_MATCH_OPPONENT) await this.reqInfo();
    if (event !== CROSS_OCC_PVP_THIRD_FIGHT_RESULT) return;
    await this.reqInfo();
    await this.getReport();
  };

  override async onShowContent(): Promise<void> {
    await this.reqInfo();
    if (this.valid && this.#stage.stage === OccPVPCrossStageTag.FinalFight) await this.getReport();
  }

  async reqInfo(): Promise<void> {
    await playerData.occupationPVPData.getCrossOccPvPFinalsInfo();
    if (this.valid) this.updateInfo();
  }

  get #stage(): StageRecord<OccPVPCrossStageTag> {
    return playerData.occupationPVPData.getCrossStageByTime(getSecond());
  }

  #timesOf(round: number) {
    const { occupationPVPData: data } = playerData;
    return data.getCrossFinalRoundTime(data.getCrossFinalRoundStartTime(), round);
  }

  updateInfo(): void {
    const { stage, endTime = 0, round = 0, session } = this.#stage;
    this.comState.state = stage === OccPVPCrossStageTag.FinalWait ? MatchState.waiting : MatchState.fighting;
    this.endTime = endTime;
    this.endTimeNext = session ? this.#timesOf(round).endTime : 0;
    this.updateSession();
    this.updateList();
    this.updatePlayer();
    this.updateTime();
  }

  updateTime = (): void => {
    const now = getSecond();
    this.txtCountdown.text = getTimeTxt(Math.max(0, this.endTime - now));
    this.txtCountdownNext.text = `${Math.max(0, this.endTimeNext - now)}秒`;
    if (this.replays.sessionEndTime > now) return;
    this.updateSession();
    this.updatePlayer();
    this.showReport();
  };

  updateSession(): void {
    const { round = 0, session } = this.#stage;
    const times = this.#timesOf(round);
    this.replays.update(session ? times : { ...times, session: [] }, getSecond());
    this.txtTitle.text = session ? (titles[round] ?? '') : '';
    this.txtRound.text = session ? `第${session}场` : '';
  }

  /** The one that all watch. */
  get #match(): TournamentMatch | undefined {
    const { round, session } = this.#stage;
    const rounds = playerData.occupationPVPData.crossFinalsInfo?.roundList;
    return session ? rounds?.find(each => each.round === round)?.opponentlist?.[0] : undefined;
  }

  getPlayerInfo({ opponentlist = [], resultlist = [] }: TournamentMatch): (Fighter | undefined)[] {
    const { occupationPVPData: data } = playerData;
    const { assists = [] } = data.crossFinalsInfo?.roundAssistInfo ?? {};
    const ids = [opponentlist[0] ?? 0, opponentlist[1] ?? 0];
    const wins = runningWins(resultlist, CROSS_SESSIONS);
    return ids.map((id, i) => {
      const info = data.getCrossPlayerInFinals(id)?.playerInfo;
      if (id <= 0 || !info) return undefined;
      return { id, info, assist: assists[i] ?? 0, winCount: wins[i]!, hasOpponent: ids[1 - i]! > 0 };
    });
  }

  updatePlayer(): void {
    const match = this.#match;
    if (!match) return;
    const fighters = this.getPlayerInfo(match);
    if (fighters.some(fighter => !fighter)) this.comState.state = MatchState.bye;
    const { option = 0 } = playerData.occupationPVPData.crossFinalsInfo?.roundAssistInfo ?? {};
    const [reward] = sysData.sysOccupationPVP.occupationPVPParameter.CrossOccupationPVPSupportRewards;
    for (const [i, seat] of [this.nodePlayerA, this.nodePlayerB].entries()) {
      seat.show(fighters[i], this.replays.sessionIndex, i === 0);
      seat.btn_support.checked = option === i + 1;
      seat.showReward(reward!);
    }
  }

  btnSupportClick = oneAtATime(async (_event: unknown, side: string): Promise<void> => {
    const { occupationPVPData: data } = playerData;
    if (data.crossFinalsInfo?.roundAssistInfo?.option) viewManage.showTips('本场比赛已支持');
    else if (this.#stage.stage !== OccPVPCrossStageTag.FinalWait) viewManage.showTips('本场比赛已开始');
    else {
      const { code } = await data.getAssistCrossOccPvPFinalsWatchInfo(side === 'playerA' ? 0 : 1);
      if (code === MsgCode.OK) viewManage.showTips('支持成功');
    }
    // Also after a refusal: the tap has ticked it.
    if (this.valid) this.updatePlayer();
  });

  async getReport(): Promise<void> {
    this.replays.clear();
    const { round = 0 } = this.#stage;
    const [first = 0, second = 0] = this.#match?.opponentlist ?? [];
    if (!first || !second) return;
    const result = await playerData.occupationPVPData.getCrossOccPvPFinalsReplayInfo(0, round, first);
    if (result.code !== MsgCode.OK || !this.valid) return;
    this.replays.keep(round, result.data.replaylist ?? []);
    this.showReport();
  }

  showReport(): void {
    const { round, stage } = this.#stage;
    if (stage === OccPVPCrossStageTag.FinalFight) void this.replays.show(round);
  }

  updateList(): void {
    const { playerList = [] } = playerData.occupationPVPData.crossFinalsInfo ?? {};
    const shown = playerList.filter(({ playerInfo }) => playerInfo);
    this.xScrollView?.showRows(shown, this.pfItem, OccupationPVPCrossFinalStageItem, (row, player) =>
      row.setData(player),
    );
  }
}

export class OccupationPVPCrossFinalStageItem extends Component {
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtWin = ref(Label);
  txtScore = ref(Label);

  setData({ playerInfo = {}, winCount = 0, winScore = 0 }: CrossFinalist): void {
    const { id, name = '', head, role_type, serverId } = playerInfo;
    this.comHead.init(id, head, 0, role_type, true, serverId);
    this.comHead.iconbg.node.active = false;
    this.txtName.text = plainText(name);
    this.txtWin.text = String(winCount);
    this.txtScore.text = String(winScore);
  }
}
