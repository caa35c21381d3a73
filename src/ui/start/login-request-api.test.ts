import { beforeEach, expect, test, vi } from 'vitest';
import { cvSdk } from '#startup/platform/cv-sdk';
import type { WebCallback } from '#startup/web-server/http-util';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { put, startStage } from '#state/testing/stage';
import { LoginRequestApi } from './login-request-api';

const calls: string[] = [];
let stage: ReturnType<typeof startStage>;
let answerNotices: WebCallback;

/** Remembers that it was asked, and completes later. */
const step = (name: string) => async () => {
  // The name is logged one microtask late, so requests that were not awaited one after another
  // could show up in the wrong order.
  await Promise.resolve();
  calls.push(name);
};

/**
 * Made anew for each test, because the requests write into role. The total recharge rejects on
 * purpose, and the old entries show whether a list was replaced or left alone.
 */
const holders = () => ({
  role: { _roleData: { serverId: 24 }, gameNoticeList: ['old'] as unknown[], inviteFriendGiftList: ['old'] },
  shop: { getShopInfo: step('shop'), checkDiscountTipsIsGet: () => true },
  pratice: { goHomeById: step('practice') },
  activityRechargeData: {
    requestRecharData: step('cards'),
    updateMonthSignInfo: step('month sign'),
    updateContinuousPay: step('payments'),
    updateConsumeData: step('consumption'),
  },
  actTCCrossServerData: { getBasicInfo: step('team challenge') },
  guild: { guildExpeditionData: { updateGeMainInfo: step('expedition') } },
  summonData: { loginGetSummonInfo: step('summons') },
  totalRechargeData: { loginGetTotalRechargeData: () => Promise.reject(new Error('no recharge')) },
  levelWelfareData: { updateLevelWelfInfo: step('welfare') },
  tiktokData: { getTikTokLoginInfo: step('host') },
  bag: { initBagItemState: () => calls.push('bag'), initBagType13: () => calls.push('equipment') },
  actRankPromote: { getFirstOpenWefareRed: () => ({ red: false, cid: 0 }) },
});

beforeEach(() => {
  calls.length = 0;
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  stage = startStage();
  put(holders());
  // Only keeps the callback. The request has to finish without the notices, and a test can answer
  // them afterwards, more than once.
  vi.spyOn(cvSdk, 'getGameNoticeList').mockImplementation((_, callback) => {
    answerNotices = callback;
  });
});

/**
 * Opens just the functions with these ids; a later call replaces the earlier set.
 */
const open = (...ids: number[]) =>
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockImplementation(id => ids.includes(id));

test('features are asked in their order to the end, whatever fails on the way', async () => {
  open(200005, 1000002, Functions.MONTH_SIGN, Functions.CONTINUOUS_PAY);
  await new LoginRequestApi().request();
  // The rejected total recharge leaves no name here, and the remaining features are asked all the
  // same.
  expect(calls).toEqual([
    'cards',
    'practice',
    'shop',
    'team challenge',
    'expedition',
    'summons',
    'month sign',
    'payments',
    'consumption',
    'welfare',
    'host',
    'bag',
    'equipment',
  ]);
  expect(stage.requests.map(([route]) => route).slice(0, 2)).toEqual([
    'connector.playerHandler.getInviteInfo',
    'connector.playerHandler.itemRechargeUseRecord',
  ]);
  const { role } = playerData as unknown as ReturnType<typeof holders>;
  // No reply was set for the invitations, so the old gift list stays.
  expect(role.inviteFriendGiftList).toEqual(['old']);

  answerNotices({ code: 200, msg: '', data: ['first', 'second'] });
  // Notices are stored in reverse order of the reply.
  expect(role.gameNoticeList).toEqual(['second', 'first']);
  // A reply with another code than 200 empties the list instead of keeping the old notices.
  answerNotices({ code: 404, msg: '' });
  expect(role.gameNoticeList).toEqual([]);
});

test('what is closed is not asked for', async () => {
  open();
  await new LoginRequestApi().request();
  const routes = stage.requests.map(([route]) => route);
  expect([calls.includes('practice'), routes]).toEqual([
    false,
    expect.not.arrayContaining(['connector.giftPackHandler.requestDailyDealInfo']),
  ]);

  // With this id open the daily deal is asked for, and the info of its reply reaches the player
  // data.
  open(190039);
  stage.reply('connector.giftPackHandler.requestDailyDealInfo', { info: [1, 0] });
  stage.reply('connector.playerHandler.getInviteInfo', { amount: 2 });
  await new LoginRequestApi().request();
  const { dailyDealInfo, role } = playerData as unknown as { dailyDealInfo: number[]; role: object };
  expect(dailyDealInfo).toEqual([1, 0]);
  // The reply came without a gift list, so the old one gives way to an empty list.
  expect(role).toMatchObject({ inviteFriendNum: 2, inviteFriendGiftList: [] });

  // Invitations can also be asked for on their own, which updates the number again.
  stage.reply('connector.playerHandler.getInviteInfo', { amount: 3 });
  await new LoginRequestApi().requestInviteMsg();
  expect(role).toMatchObject({ inviteFriendNum: 3 });
});
