import { beforeEach, expect, test, vi } from 'vitest';
import { cvSdk } from '#startup/platform/cv-sdk';
import type { WebCallback } from '#startup/web-server/http-util';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { NOON, put, putTables, startStage } from '#state/testing/stage';
import { LoginRequestApi } from './login-request-api';

const SAIL = 7;
const calls: string[] = [];
let stage: ReturnType<typeof startStage>;
let answerNotices: WebCallback;

/** Remembers that it was asked, and completes later. */
const step = (name: string) => async () => {
  await Promise.resolve();
  calls.push(name);
};

const holders = () => ({
  role: { _roleData: { serverId: 24 }, gameNoticeList: ['old'] as unknown[], inviteFriendGiftList: ['old'] },
  shop: { getShopInfo: step('shop') },
  pratice: { goHomeById: (isOwn: boolean) => calls.push(`practice ${isOwn}`) },
  activityData: { activityTimeMap: new Map([[SAIL, NOON + 60]]) },
  activityRechargeData: {
    requestRecharData: (done: (result: object) => void) => done({ code: 0 }),
    updateMonthSignInfo: step('month sign'),
    updateContinuousPay: step('payments'),
    updateConsumeData: step('consumption'),
  },
  actThousand: {
    requestThousandData: (id: number, done: (data?: object) => void) => {
      calls.push(`activity ${id}`);
      done({ rewardrecord: [3] });
    },
  },
  actSailData: { activityId: SAIL, rewardRecord: [] as number[], setEndTime: () => calls.push('sail end') },
  actTCCrossServerData: { getBasicInfo: step('team challenge') },
  guild: { guildExpeditionData: { updateGeMainInfo: step('expedition') } },
  summonData: { loginGetSummonInfo: step('summons') },
  totalRechargeData: { loginGetTotalRechargeData: () => Promise.reject(new Error('no recharge')) },
  levelWelfareData: { updateLevelWelfInfo: step('welfare') },
  bag: { initBagItemState: () => calls.push('bag'), initBagType13: () => calls.push('equipment') },
  actRankPromote: { getFirstOpenWefareRed: () => ({ red: false, cid: 0 }) },
});

beforeEach(() => {
  calls.length = 0;
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  stage = startStage();
  put(holders());
  vi.spyOn(cvSdk, 'getGameNoticeList').mockImplementation((_, callback) => {
    answerNotices = callback;
  });
});

const open = (...ids: number[]) =>
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockImplementation(id => ids.includes(id));
const plugIn = (isPluggedIn: boolean) =>
  vi.spyOn(sysData.sysFuncOpen, 'hasScreen').mockReturnValue(isPluggedIn);

test('the batch asks in its order and reaches its end, whatever fails on the way', async () => {
  open(200005);
  plugIn(true);
  await new LoginRequestApi().request();
  expect(calls).toEqual([
    'practice true',
    `activity ${SAIL}`,
    'sail end',
    'shop',
    'team challenge',
    'expedition',
    'summons',
    'month sign',
    'payments',
    'consumption',
    'welfare',
    'bag',
    'equipment',
  ]);
  expect(stage.requests.map(([route]) => route)).toEqual([
    'connector.playerHandler.getInviteInfo',
    'connector.playerHandler.itemRechargeUseRecord',
  ]);
  const { actSailData, role } = playerData as unknown as ReturnType<typeof holders>;
  expect(actSailData.rewardRecord).toEqual([3]);
  expect(role.inviteFriendGiftList).toEqual(['old']);

  answerNotices({ code: 200, msg: '', data: ['first', 'second'] });
  expect(role.gameNoticeList).toEqual(['second', 'first']);
  answerNotices({ code: 404, msg: '' });
  expect(role.gameNoticeList).toEqual([]);
});

test('what is closed, over or not plugged in is not asked for', async () => {
  open();
  plugIn(false);
  stage.wait(61);
  const api = new LoginRequestApi();
  await api.requestInviteMsg();
  await Promise.all([api.requestDailyDealInfo(), api.requestActivitySailMsg(), api.requestThousandMsg()]);
  api.requestPratice();
  expect([calls, stage.requests]).toEqual([[], []]);

  open(190039);
  plugIn(true);
  stage.reply('connector.giftPackHandler.requestDailyDealInfo', { info: [1, 0] });
  stage.reply('connector.playerHandler.getInviteInfo', { amount: 2 });
  await Promise.all([api.requestDailyDealInfo(), api.requestInviteMsg()]);
  const { dailyDealInfo, role } = playerData as unknown as { dailyDealInfo: number[]; role: object };
  expect(dailyDealInfo).toEqual([1, 0]);
  expect(role).toMatchObject({ inviteFriendNum: 2, inviteFriendGiftList: [] });
});

test('each running rank promotion is asked for by itself', async () => {
  const setActMsgVo = vi.fn();
  put({ actRankPromote: { setActMsgVo } });
  putTables({
    sysActRankPromote: { groupRef: [undefined, { id: 1 }, { id: 2 }] },
    sysActivity: { getActCommonVoByClientId: (id: number) => (id === 1 ? { id: SAIL } : { id: 99 }) },
  });
  new LoginRequestApi().requestRankPromteMsg();
  await vi.waitFor(() => expect(setActMsgVo).toHaveBeenCalledOnce());
  expect(setActMsgVo).toHaveBeenCalledWith(SAIL, undefined, undefined, undefined, undefined, true);
});
