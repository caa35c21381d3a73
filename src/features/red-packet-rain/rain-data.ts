import { parse } from '#features/activities/activity-api';
import { GameRoute } from '#messages/game-route';
import type { PushOf } from '#messages/pushes';
import type { ItemChange } from '#messages/records/item-change';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { activityRecord, renewActivity } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import type { RainRecord } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    actRedPacketRainData: ActivityRedPacketRainData;
  }
}

type Notice = Required<PushOf<'pushActivityDetail'>>;

const CLAIMED = 1;

const groupOf = (actId: number) => sysData.sysActivity.activityConfigs.get(actId)?.clientData?.[0] ?? 1;

export const roundsOf = (actId: number) => sysData.sysActGeneric.getRedPacketRainRoundConfig(groupOf(actId));

export const rewardsOf = (actId: number) =>
  sysData.sysActGeneric.getRedPacketRainProgressReward(groupOf(actId));

/** Rains of red packets: their rounds, what the player has caught, and what of it is still to be paid. */
export class ActivityRedPacketRainData {
  /** The page is open, and needs no popup. */
  isInView = false;
  /** The last round that each activity has announced. */
  readonly readyData = new Map<number, Notice>();
  /** Caught in a game that is over, until the server has answered. */
  #unpaid: { actId: number; round: number; idList: readonly number[] } | null = null;

  getActRedPacketRainData(actId: number): RainRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_40, actId);
  }

  setActRedPacketRainData(actId: number, record: unknown): void {
    playerData.actAlchemyData[actId] = record;
  }

  updateRedPacketRainReadyData(notice: Notice): void {
    this.readyData.set(notice.activityId, notice);
  }

  updateLuckyPlayers(actId: number, players: Readonly<Record<number, PlayerShow>>): void {
    const { luckyPlayers } = playerData.activityData;
    luckyPlayers[actId] = { ...luckyPlayers[actId], ...players };
  }

  /** 0 before the first one. */
  getRedPacketRainCurrRound(actId: number): number {
    const { timeList = {} } = this.getActRedPacketRainData(actId) ?? {};
    const now = getSecond();
    return roundsOf(actId).filter(({ id }) => (timeList[id]?.st ?? Number.POSITIVE_INFINITY) <= now).length;
  }

  getRedPacketRainRoundCatchCount(actId: number, round: number): number {
    return this.getActRedPacketRainData(actId)?.roundNum[round] ?? 0;
  }

  checkRedPacketRainProgressRewardIsGet(actId: number, condition: number): boolean {
    return this.getActRedPacketRainData(actId)?.processReward[condition] === CLAIMED;
  }

  checkCurrRoundIsGaming(actId: number, round: number): boolean {
    const times = this.getActRedPacketRainData(actId)?.timeList[round];
    const now = getSecond();
    return !!times && roundsOf(actId).some(({ id }) => id === round) && times.st <= now && now < times.et;
  }

  checkRedPacketRainRed(actId: number): boolean {
    const total = this.getActRedPacketRainData(actId)?.total ?? 0;
    return rewardsOf(actId).some(
      ({ condition }) => condition <= total && !this.checkRedPacketRainProgressRewardIsGet(actId, condition),
    );
  }

  /** The game is over. What was caught comes into the bag, if need be after the connection is back. */
  async settle(actId: number, round: number, idList: readonly number[]): Promise<void> {
    const rest = this.#unpaid;
    const earlier = rest?.actId === actId && rest.round === round ? rest.idList : [];
    this.#unpaid = { actId, round, idList: [...new Set([...earlier, ...idList])] };
    await this.settleRest();
  }

  /** The server pays each packet once, however often it is asked. What it refuses is lost. */
  async settleRest(): Promise<void> {
    const unpaid = this.#unpaid;
    if (!unpaid) return;
    const { actId, round, idList } = unpaid;
    const result = await gameApi.request(GameRoute.connector_gActivityHandler_onActivityOption, {
      actId,
      requestContent: JSON.stringify({ opt: 2, round, idList }),
    });
    if (outcomeOf(result) !== 'unknown' && this.#unpaid === unpaid) this.#unpaid = null;
    const won = parse(replyOf(result)?.responseContent);
    if (!won) return;
    const record = this.getActRedPacketRainData(actId);
    if (record) record.total = Number(won.totle ?? record.total);
    const rewards = (won.reward ?? []) as ItemChange[];
    void playerData.bag.resultData(rewards);
    if (rewards.length > 0) showCommonReward(rewards);
    renewActivity(actId);
  }
}
