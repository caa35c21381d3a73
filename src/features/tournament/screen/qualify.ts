/*
 * Shows the qualifying rounds: the player's own state, the two fighters, the countdowns and the
 * ranking of his career. Events and the opening of the page lead to reqInfo, which fetches first
 * and then lets updateInfo draw from playerData.occupationPVPData. A timer redraws only the clocks
 * in between, without asking the server. When a result is pushed, the fresh data is fetched before
 * the win or defeat window opens, since that window compares the new score with the last one.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { QualifyEntry } from '#messages/records/tournament';
import { gameApi, MsgCode } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { tellRed } from '#state/dots';
import type { EventPayloads } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { OccuPationPVPEventPush } from '../kinds';
import { OccupationPVPStageTag } from '../stages';
import { ContentPanel } from './content-panel';
import { OccupationPVPPlayer } from './player-cards';

const { Crossing, Unstart, SignUp, QualifyWait, QualifyFight } = OccupationPVPStageTag;

/** The player has not signed up, has done so, or has nobody to fight in this round. */
const QualifyState = { out: 0, joined: 1, bye: 2 } as const;

/** So many places of the player's career are listed. */
const LISTED = 50;

/** The rounds in which those are found who fight in the finals. */
export class OccupationPVPQualify extends ContentPanel {
  comState = ref(CommonStateSwitch);
  txtTitle = ref(Label);
  txtRound = ref(Label);
  txtTips = ref(Label);
  txtOccupation = ref(Label);
  scrollView = ref(ScrollView);
  pfItem = ref(Prefab);
  comQualifyItem = ref(OccupationPVPQualifyItem);
  nodeCountdown = ref(Node);
  txtCountdown = ref(Label);
  txtCountdownNext = ref(Label);
  comPlayerA = ref(OccupationPVPPlayer);
  comPlayerB = ref(OccupationPVPPlayer);
  nodeFightEffect = ref(Node);
  joinBtn = ref(Node);
  /** In place of the ranking until there is one. */
  plan = ref(Node);
  ranks = ref(Node);
  #list: XScrollView | null = null;

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('OccPvPStageInfo', this.#changed);
    on('OccPvPEventPush', this.#pushCame);
    on('OccPvPInfo', this.#changed);
    // Once a second. updateTime is an arrow function held in a field, so it keeps its `this` when
    // handed over here.
    this.schedule(this.updateTime, 1);
  }

  /**
   * An arrow function in a field, so that it can be passed as a listener without binding.
   */
  #changed = (): void => {
    if (this.node.activeInScene) void this.reqInfo();
  };

  #pushCame = async ({ event }: EventPayloads['OccPvPEventPush'][0]): Promise<void> => {
    // A new opponent only needs a redraw. A result goes on below, and other events end at the next
    // line.
    if (event === OccuPationPVPEventPush.AREA_OCC_PVP_MATCH_OPPONENT) await this.reqInfo();
    if (event !== OccuPationPVPEventPush.AREA_OCC_PVP_FIGHT_RESULT) return;
    // Must be awaited before #showResult, which reads score and lastScore from the stored info.
    // The player may have left the page meanwhile, hence the check after it.
    await this.reqInfo();
    if (this.valid && this.node.activeInScene) this.#showResult();
  };

  override onShowContent(): Promise<void> {
    return this.reqInfo();
  }

  async reqInfo(): Promise<void> {
    const { occupationPVPData: data } = playerData;
    // The answers are not used here: updateInfo reads what is stored in the data. Validity is
    // checked once both waits are over.
    await data.getPVPPreInfo();
    await data.getPVPPreRankList(1, LISTED);
    if (this.valid) this.updateInfo();
  }

  updateInfo(): void {
    const { occupationPVPData: data } = playerData;
    const { isJoin, opponents = [], opponentlist = [] } = data.pvpPreInfo ?? {};
    const { stage, round } = data.getStageByTime(getSecond());
    const isOn = stage === QualifyWait || stage === QualifyFight;
    // An id of 0 among the opponents stands for nobody. It counts only while a round is on, so one
    // left over afterwards doesn't show a bye.
    const isBye = isOn && opponents.includes(0);
    // Not having signed up goes before a bye, whatever the opponents say.
    this.comState.state = isJoin !== 1 ? QualifyState.out : isBye ? QualifyState.bye : QualifyState.joined;
    this.txtTitle.text = '预选赛';
    this.txtRound.text = isOn ? `第${round}轮` : stage === SignUp ? '报名阶段' : '';
    this.txtTips.text = this.#tips(stage);
    this.joinBtn.active = stage === SignUp && isJoin !== 1;
    // Needs both fighters, so it stays off in a round with a bye.
    this.nodeFightEffect.active = stage === QualifyFight && opponentlist.length === 2;
    // The player himself stands at the left.
    const own = playerData.getPlayerShow();
    // The entry from the match is preferred; before there is one, the player's own present look is
    // used.
    this.comPlayerA.setData(opponentlist.find(({ id }) => id === own.id) ?? own, true);
    this.comPlayerA.setDirection(true);
    // Outside the rounds, or when no other id is in the list, this is undefined and the card shows
    // a free place.
    this.comPlayerB.setData(isOn ? opponentlist.find(({ id }) => id !== own.id) : undefined);
    this.comPlayerB.setDirection(false);
    this.#showRanks(stage);
    // Sets the clocks at once instead of leaving old text until the next tick.
    this.updateTime();
  }

  #tips(stage: OccupationPVPStageTag): string {
    const { isJoin } = playerData.occupationPVPData.pvpPreInfo ?? {};
    if (stage === SignUp) return isJoin === 1 ? '报名成功，请等待比赛开始' : '报名后与同职业的冒险者一较高下';
    // Stands before the texts for the two round stages, so who has not signed up is told about the
    // finals and not about a fight of his own.
    if (isJoin !== 1 && (stage === QualifyWait || stage === QualifyFight))
      return '本届未报名，决赛可支持选手';
    if (stage === QualifyWait) return '即将开战';
    if (stage === QualifyFight) return '战斗进行中';
    return stage === Unstart || stage === Crossing ? '报名尚未开始' : '预选赛已结束';
  }

  #showRanks(stage: OccupationPVPStageTag): void {
    const { list = [], selfInfo = {} } = playerData.occupationPVPData.prvpPreRankList ?? {};
    const career = sysData.sysHero.getRoleCareerById(playerData.getRoleId());
    // Until it begins, the server still has the ranking of the last one.
    this.plan.active = stage === Unstart || stage === Crossing || stage === SignUp;
    // Exactly one of the two nodes is visible at a time.
    this.ranks.active = !this.plan.active;
    this.txtOccupation.text = `${playerData.occupationPVPData.getRoleCareerName(career)}排名`;
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(list, this.pfItem, OccupationPVPQualifyItem, (row, entry) => row.setData(entry));
    // The player's own row is filled even when he isn't in the list. Without selfInfo the rank
    // defaults to 0, which setRank shows as not taken part.
    this.comQualifyItem.setData4Param(selfInfo);
  }

  updateTime = (): void => {
    const now = getSecond();
    const { occupationPVPData: data } = playerData;
    const { stage, endTime = 0, round = 0 } = data.getStageByTime(now);
    this.nodeCountdown.active = endTime > now;
    // Held at 0, so a stage that has just run out never shows a negative time.
    this.txtCountdown.text = getTimeTxt(Math.max(0, endTime - now));
    const isOn = stage === QualifyWait || stage === QualifyFight;
    // The end of the present round, reckoned from the start of the race. It is used only while a
    // round is on.
    const next = data.getPrePVPRoundTime(data.pvpPreInfo?.raceStartTime ?? 0, round).endTime;
    const { occupationPVPPreliminaryRounds: last } = sysData.sysOccupationPVP.occupationPVPParameter;
    // With five rounds, round 3 waits for the next round and round 5 for the finals. If `next` is
    // 1030 and now is 1000, the text counts 30 seconds.
    const awaited = round < last ? '下一轮' : '决赛';
    this.txtCountdownNext.text = isOn ? `距离${awaited}：${Math.max(0, next - now)}秒` : '';
  };

  async btnJoinClick(): Promise<void> {
    const { code } = await gameApi.occupationPVPApi.reqJoinAreaOccPvP();
    if (code === MsgCode.OK) viewManage.showTips('报名成功');
    // Fetched also after a refusal, so the button and texts match the server. The red dot is told
    // afterwards, when the stored info is up to date.
    await this.reqInfo();
    tellRed(RedPointType.occupationPVP);
  }

  /** Of the round that has just ended, for who has taken part. */
  #showResult(): void {
    const {
      isJoin,
      score = 0,
      lastScore = 0,
      rank = 0,
      lastRank = 0,
    } = playerData.occupationPVPData.pvpPreInfo ?? {};
    // An unchanged score opens nothing. Otherwise its direction picks the window: from 1000 to
    // 1020 is a win, from 1000 to 985 a defeat.
    if (isJoin !== 1 || score === lastScore) return;
    viewManage.open(score > lastScore ? 'view/tournament/win' : 'view/tournament/fail', view =>
      view.setData({ score, lastScore, rank, lastRank }),
    );
  }
}

/** A place of the qualifying rounds. */
export class OccupationPVPQualifyItem extends Component {
  txtRank = ref(Label);
  iconRank = ref(Node);
  /** Of the first three. */
  imageRanks = refs(Node);
  txtName = ref(Label);
  txtScore = ref(Label);

  setData(entry: QualifyEntry): void {
    this.setData4Param(entry);
  }

  setData4Param({ rank = 0, name = '', score = 0 }: QualifyEntry): void {
    this.setRank(rank);
    this.txtName.text = plainText(name);
    this.txtScore.text = String(score);
  }

  setRank(rank: number): void {
    // As many medals as there are images. Rank 0 means no place, so it must not count as one of
    // the best.
    const hasMedal = rank >= 1 && rank <= this.imageRanks.length;
    this.iconRank.active = hasMedal;
    // Ranks start at 1 and images at 0: rank 2 lights the image at index 1.
    for (const [i, medal] of this.imageRanks.entries()) medal.active = i === rank - 1;
    this.txtRank.node.active = !hasMedal;
    this.txtRank.text = rank === 0 ? '未参与' : String(rank);
  }
}
