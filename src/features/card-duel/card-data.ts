import { GameRoute } from '#messages/game-route';
import type { DuelCard, DuelDetail, DuelRound } from '#messages/records/card-duel';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { activityRecord, groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { type CardRecord, MATCH, PRACTICE } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    minigameCardData: MinigameCardData;
  }
}

const { POKER_NORMAL } = ACTIVITY_MODE_TYPE;

/** No card on the table. */
const NONE = -1;

/** The card duel: what is left to play today, and the duel that is on. */
export class MinigameCardData {
  /** The opponent of a match; nobody in practice. */
  otherPlayer: PlayerShow | undefined;
  msgAiInfo: DuelDetail | null = null;
  /** The round that was played last. */
  lastRound: DuelRound | null = null;
  curRound = 1;
  /** Whose hand `selfCard` is. */
  cardBelong = 0;
  /** The activity whose page was opened last, or whose duel is on; 0 for the one of the park. */
  actId = 0;
  outCardOther = NONE;
  outCardSelf = NONE;
  chatCdTime = 0;
  #playEnd = 0;

  /** A duel can outlast its contest. */
  get activityId(): number {
    const { actId } = this.msgAiInfo ?? {};
    return actId || (playerData.activityData.activityMap.has(this.actId) ? this.actId : this.parkId);
  }

  /** The activity that is always there. */
  get parkId(): number {
    const running = playerData.activityData.activityMap.values();
    return [...running].find(({ actType }) => actType === POKER_NORMAL)?.actId ?? 0;
  }

  get group(): number {
    return groupOf(this.activityId);
  }

  get record(): CardRecord | undefined {
    return activityRecord(POKER_NORMAL, this.activityId);
  }

  /** Seconds for which the round can still be played. */
  get playTime(): number {
    return Math.max(0, Math.ceil(this.#playEnd - getSecond()));
  }

  setPlayTime(seconds = this.#usualTime()): void {
    this.#playEnd = getSecond() + seconds;
  }

  /** Matches end their rounds by the server's clock. */
  #usualTime(): number {
    const { game2PlayTime } = sysData.sysCard.confConstRef;
    const { time } = this.msgAiInfo ?? {};
    return time ? Math.min(game2PlayTime, time - getSecond()) : game2PlayTime;
  }

  getMsgCards(playerId: number, _entryType: number): DuelCard[] {
    const owner = this.cardBelong || playerData.getPlayerId();
    const { selfCard = [], otherCard = [] } = this.msgAiInfo ?? {};
    return [...(playerId === owner ? selfCard : otherCard)];
  }

  /** How a duel stands. */
  take(detail: DuelDetail): void {
    this.msgAiInfo = detail;
    this.curRound = detail.curRound ?? 1;
    this.otherPlayer = detail.other;
    if (detail.actId) this.actId = detail.actId;
  }

  /** What a round brings is the player's at once, whenever it is shown. */
  roundCame(round: DuelRound): void {
    this.lastRound = round;
    // For who has left the table the server plays on.
    if (round.detail && this.msgAiInfo) this.take(round.detail);
    void playerData.bag.resultData(round.rewards ?? []);
  }

  resetData(): void {
    this.msgAiInfo = null;
    this.lastRound = null;
    this.otherPlayer = undefined;
    this.cardBelong = 0;
    this.curRound = 1;
    this.outCardOther = NONE;
    this.outCardSelf = NONE;
  }

  // Requests

  async requestCardInfo(): Promise<boolean> {
    return !!(await gameApi.activityApi.requestActivityData(this.activityId));
  }

  async startPractice(type: number): Promise<boolean> {
    const { activityId: actId } = this;
    const reply = await gameApi.ask(GameRoute.connector_pokerHandler_onStartAI, { actId, type });
    if (!reply?.detail) return false;
    this.resetData();
    this.take(reply.detail);
    return true;
  }

  async requestOnPlayCard(id: number): Promise<boolean> {
    const { activityId: actId } = this;
    const reply = await gameApi.ask(GameRoute.connector_pokerHandler_onPlayCard, { actId, id });
    if (!reply?.round) return false;
    this.roundCame(reply.round);
    return true;
  }

  /** Looks for an opponent, or gives up; the server tells when there is one. */
  async requestMatch(looks: boolean): Promise<boolean> {
    const body = { actId: this.activityId, status: looks ? 1 : 0 };
    return !!(await gameApi.ask(GameRoute.cross_crossPokerHandler_onMatch, body));
  }

  async requestOnPlayCardCross(id: number, round: number): Promise<boolean> {
    const body = { actId: this.activityId, id, round };
    return !!(await gameApi.ask(GameRoute.cross_crossPokerHandler_onPlayCard, body));
  }

  /** How the duel stands at the server. */
  requestSpleep() {
    const { activityId: actId } = this;
    return gameApi.ask(GameRoute.cross_crossPokerHandler_onGetPokerDetail, { actId });
  }

  /** Takes up a duel that the player has left: the type of its table, or 0 when there is none. */
  async resume(): Promise<number> {
    const state = await this.requestSpleep();
    if (!state?.detail || state.end === 1) return 0;
    this.resetData();
    this.take(state.detail);
    return state.detail.time ? MATCH : PRACTICE;
  }

  async requestCrossEmotion(faceId: number): Promise<boolean> {
    const body = { actId: this.activityId, id: faceId };
    return !!(await gameApi.ask(GameRoute.cross_crossPokerHandler_onEmotion, body));
  }

  /** A ticket becomes a play. */
  async convertTicket(): Promise<boolean> {
    const body = { actId: this.activityId, type: MATCH };
    const reply = await gameApi.askOnce(GameRoute.connector_pokerHandler_onConvertCount, body);
    if (!reply) return false;
    void playerData.bag.resultData(reply.consumeItems ?? []);
    return true;
  }

  // The park

  initDailyGameRed(): void {
    if (this.parkId) void gameApi.activityApi.requestActivityData(this.parkId);
  }

  /** Plays are left today. */
  redAlways(): boolean {
    return (activityRecord(POKER_NORMAL, this.parkId)?.plays ?? 0) > 0;
  }
}
