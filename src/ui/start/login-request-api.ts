import { GameRoute } from '#messages/game-route';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { Notice } from '../views/system-notice-view';
import { viewManage } from '../views/view-manage';

/** State of a draw-like activity, as the server tells it. */
export interface ActivityState {
  round?: number;
  condition?: number;
  taskGets?: number[];
  giftTimes?: Record<number, number>;
  buyrecord?: Record<number, number>;
  rewardrecord?: number[];
}

declare module '#startup/game-api' {
  interface GameApi {
    loginRequestApi: LoginRequestApi;
  }
}

/** The activity of a thousand draws. */
const THOUSAND = 300_001;

/**
 * What the buttons and red points of the home screen have to know, fetched in one go once that screen stands. Nobody asks
 * for features that are not plugged in. Every member completes, whatever the server answers.
 */
export class LoginRequestApi {
  async request(): Promise<void> {
    const player = playerData;
    const steps: (() => unknown)[] = [
      () => this.requestInviteMsg(),
      () => this.requestCardMsg(),
      () => this.requestRankPromteMsg(),
      () => this.requestPratice(),
      () => this.requestNotice(),
      () => this.requestActivitySailMsg(),
      () => playerData.shop?.getShopInfo(),
      () => this.requestDailyDealInfo(),
      () => playerData.actTCCrossServerData?.getBasicInfo(),
      () => playerData.guild?.guildExpeditionData?.updateGeMainInfo(),
      () => playerData.summonData?.loginGetSummonInfo(),
      () => playerData.activityRechargeData?.updateMonthSignInfo(),
      () => playerData.activityRechargeData?.updateContinuousPay(),
      () => playerData.activityRechargeData?.updateConsumeData(),
      () => playerData.totalRechargeData?.loginGetTotalRechargeData(),
      () => playerData.levelWelfareData?.updateLevelWelfInfo(),
      () => playerData.tiktokData?.getTikTokLoginInfo(),
      () => gameApi.shopApi?.itemRechargeUseRecord(),
      () => this.#settleBag(),
    ];
    for (const step of steps) {
      // A restart has begun: the next home screen asks for itself.
      if (player !== playerData || player.isRestarting) return;
      try {
        await step();
      } catch (error) {
        CCError('loginRequestApi:', error);
      }
    }
  }

  async requestInviteMsg(): Promise<void> {
    if (!sysData.sysFuncOpen.hasScreen(Functions.INVITATIONS)) return;
    const data = await gameApi.ask(GameRoute.connector_playerHandler_getInviteInfo, {});
    const { role } = playerData;
    if (!data || !role) return;
    role.inviteFriendNum = data.amount ?? 0;
    role.inviteFriendGiftList = data.hadGet ? data.hadGet.split(',') : [];
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.INVITATIONS, red: false });
  }

  requestCardMsg(): Promise<void> {
    const { activityRechargeData } = playerData;
    if (!activityRechargeData) return Promise.resolve();
    return new Promise(resolve =>
      activityRechargeData.requestRecharData(({ code }) => {
        if (code === MsgCode.OK) overallEventTarget.emit('UpdateActivityRecharge');
        resolve();
      }),
    );
  }

  async requestThousandMsg(): Promise<void> {
    const { actThousand } = playerData;
    if (!actThousand || !isRunning(THOUSAND)) return;
    const data = await stateOf(THOUSAND);
    if (!data) return;
    actThousand.buyrecord = data.buyrecord ?? {};
    actThousand.rewardrecord = data.rewardrecord ?? [];
    const notice = { type: RedPointType.activity, red: actThousand.getRed?.(), actId: THOUSAND };
    overallEventTarget.emit('UpdateRedPoint', notice);
  }

  /** Waits for none of them. */
  requestRankPromteMsg(): void {
    const { sysActRankPromote, sysActivity } = sysData;
    for (const group of sysActRankPromote?.groupRef ?? []) {
      const row = group && sysActivity?.getActCommonVoByClientId(group.id, ACTIVITY_MODE_TYPE.RANK);
      if (row && isRunning(row.id)) void this.sendRankPromoteMsg(row.id);
    }
  }

  async sendRankPromoteMsg(activityId: number): Promise<void> {
    const data = await stateOf(activityId);
    if (!data) return;
    const { round, condition, taskGets, giftTimes } = data;
    playerData.actRankPromote?.setActMsgVo(activityId, round, condition, taskGets, giftTimes, true);
  }

  requestPratice(): void {
    if (isOpen(Functions.PRACTICE)) playerData.pratice?.goHomeById(true);
  }

  requestNotice(): void {
    const { role } = playerData;
    if (!role) return;
    cvSdk.getGameNoticeList(role._roleData.serverId ?? 0, ({ data }) => {
      role.gameNoticeList = Array.isArray(data) ? (data as Notice[]).toReversed() : [];
      overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.gameNotice });
    });
  }

  async requestActivitySailMsg(): Promise<void> {
    const { actSailData } = playerData;
    if (!actSailData || !isRunning(actSailData.activityId)) return;
    const data = await stateOf(actSailData.activityId);
    if (!data) return;
    actSailData.setEndTime();
    actSailData.rewardRecord = data.rewardrecord ?? [];
  }

  async requestDailyDealInfo(): Promise<void> {
    if (!isOpen(Functions.DAILY_DEAL) && !isOpen(Functions.SECOND_DAILY_DEAL)) return;
    const data = await gameApi.ask(GameRoute.connector_giftPackHandler_requestDailyDealInfo, {});
    if (data) playerData.dailyDealInfo = data.info ?? null;
  }

  monthSignInfo() {
    return logged('monthSignInfo', gameApi.ask(GameRoute.connector_sevenSignHandler_monthSignInfo, {}));
  }

  /** Signs in for today. */
  monthSign() {
    return gameApi.ask(GameRoute.connector_sevenSignHandler_monthSign, {});
  }

  getContinuousPay() {
    return logged('continuousPay', gameApi.ask(GameRoute.connector_playerHandler_getRechargeInfo, {}));
  }

  /** Claims the reward of a day. */
  continuousPay(day: number) {
    return gameApi.ask(GameRoute.connector_playerHandler_getRechargeReward, { day });
  }

  #settleBag(): void {
    const { bag, actRankPromote } = playerData;
    bag?.initBagItemState();
    bag?.initBagType13();
    const { red, cid } = actRankPromote?.getFirstOpenWefareRed() ?? { red: false, cid: 0 };
    if (red) {
      const notice = { type: RedPointType.activity, red: 1, actId: cid };
      viewManage.scheduleOnce(() => overallEventTarget.emit('UpdateRedPoint', notice), 0.1);
    }
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.summonNew });
  }
}

async function logged<Reply>(name: string, answer: Promise<Reply>): Promise<Reply> {
  const reply = await answer;
  if (reply) CCLog(name, reply);
  return reply;
}

const isOpen = (id: FunctionOpenId): boolean => sysData.sysFuncOpen.IsOpenFunction(id);

const isRunning = (activityId: number): boolean =>
  (playerData.activityData?.activityTimeMap.get(activityId) ?? 0) > getSecond();

function stateOf(activityId: number): Promise<ActivityState | undefined> {
  const { actThousand } = playerData;
  if (!actThousand) return Promise.resolve(undefined);
  return new Promise(resolve => actThousand.requestThousandData(activityId, resolve));
}
