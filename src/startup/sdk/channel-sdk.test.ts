/*
 * Runs ChannelSdk against a simulated maker server and a simulated WeChat host, with time under
 * the tests' control. The channel below the SDK is made of spies, so a test can tell what was
 * reported to the maker's back end from what was handed to the channel. Reports run in the
 * background, which is why the tests call settle before they look at handlers or at the maker's
 * list of reports.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { createMaker, type Maker } from '#server/maker/maker';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import { startRun } from '#tests/hosts/sdk-run';
import type { ChannelAdapter } from './channel-adapter';
import { getChannelPubData } from './channel-record';
import { ChannelSdk } from './channel-sdk';
import { memberChannel } from './member-channel';

const LOGIN = '/v1/data/statistic';
const ORDER = '/v1/payment/order';

let maker: Maker;

useFakeTime();

// A new maker for each test keeps the reports of one test out of the next.
beforeEach(() => {
  maker = createMaker();
});

/** The channel layer above a channel that only takes note. */
function start(channel_id = '100') {
  const run = startRun({ kind: 'wechat', maker });
  // The spies must come after the spread to replace the member channel's own operations; the
  // others stay real.
  const adapter = {
    ...memberChannel,
    init: vi.fn(),
    uploadLogin: vi.fn(),
    uploadRoleData: vi.fn(),
    buy: vi.fn(),
  };
  const sdk = new ChannelSdk(adapter satisfies ChannelAdapter);
  // The init spy never calls onStart, so the signature version stays at '1' in these tests.
  sdk.pxInit({ ...run.config, channel_id });
  const handlers = { success: vi.fn(), fail: vi.fn() };
  return { run, adapter, sdk, handlers };
}

const paths = () => maker.reports.map(({ path }) => path);

describe('login', () => {
  test.each([
    { user_id: 'px_u1', prefix: 'px_', kept: 'u1' },
    { user_id: 'u1', prefix: 'px_', kept: 'u1' },
    { user_id: 'px_u1', prefix: '', kept: 'px_u1' },
  ])('$user_id with the prefix "$prefix" is $kept', async ({ user_id, prefix, kept }) => {
    const { run, sdk, handlers } = start();
    sdk.onLoginRsp({ user_id, prefix, access_token: 'token', ...handlers });
    expect(sdk._tqConfig.px_login_rsp).toEqual({ user_id: kept, access_token: 'token' });
    // The handler and the stored link follow the back end's answer, while the login record checked
    // above is already there when onLoginRsp returns.
    await settle();
    expect(handlers.success).toHaveBeenCalledOnce();
    expect(run.storage.get(`second_login_${kept}`)).toEqual({ kelp_user_id: `kelp-${kept}` });
  });

  test('a lost report fails once, and later orders still carry the user', async () => {
    const { run, sdk, adapter, handlers } = start();
    // Just the login path is refused, so the order further down still gets its answer.
    run.manners.set(LOGIN, 'refuse');
    sdk.onLoginRsp({ user_id: 'u1', access_token: 'token', ...handlers });
    await settle();
    expect(handlers.success).not.toHaveBeenCalled();
    expect(handlers.fail).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ ret: 0, msg: '二次登录回调失败' }),
    );
    // The user is remembered even though the login report failed; the second argument of buy is
    // the content of the order's answer.
    await sdk.pxBuy({ cp_trade_sn: 't1' });
    expect(adapter.buy).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ user_id: 'u1' }), {});
  });
});

describe('orders', () => {
  test('an order that cannot be reported is not paid', async () => {
    const { run, sdk, adapter, handlers } = start();
    run.manners.set(ORDER, 'refuse');
    void sdk.pxBuy({ cp_trade_sn: 't1', ...handlers });
    await settle();
    expect(handlers.fail).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ msg: '支付请求失败' }));
    expect(adapter.buy).not.toHaveBeenCalled();
  });

  // The channel arrives as a string and is compared as a number, so this also covers the
  // conversion in pxInit.
  test.each(['336', '349'])('channel %s reports to its own platform alone', async channel => {
    const { sdk, adapter } = start(channel);
    sdk.onLoginRsp({ user_id: 'u1', access_token: 'token' });
    sdk.pxUploadRoleData({ action: 1, role_id: 'r1' });
    void sdk.pxBuy({ cp_trade_sn: 't1' });
    await settle();
    // An empty list shows that neither login, role nor order reached the maker.
    expect(paths()).toEqual([]);
    for (const operation of [adapter.uploadLogin, adapter.uploadRoleData, adapter.buy]) {
      expect(operation).toHaveBeenCalledOnce();
    }
  });
});

test('a role report carries its details as Base64 of UTF-8', async () => {
  const { sdk } = start();
  // The title lies outside Latin-1, so it survives just when the text is turned into UTF-8 bytes
  // before Base64.
  sdk.pxUploadRoleData({ action: 2, role_id: 'r1', vip_level: '0', extra_data: { title: '勇者' } });
  await settle();
  const { verify } = maker.reports[0]!.body as { verify: Record<string, string> };
  expect(verify).toMatchObject({ type: 2, camp_id: '-1', zone_name: '-1' });
  expect(JSON.parse(Buffer.from(verify.extra_data!, 'base64').toString())).toEqual({
    title: '勇者',
    role_vip_level: '0',
  });
});

test('the public record with advertising names the platform ids', () => {
  const { run, sdk } = start();
  // This value is wrapped in a record under its own name, while the launch parameters below are
  // stored bare; the public record must read both.
  run.storage.set('virtual_code', { virtual_code: 'v1' });
  run.storage.set('minigame_params', { from: 'ad' });
  const conf = sdk._tqConfig.px_game_conf;
  expect(getChannelPubData(conf)).toMatchObject({ game: { game_id: '1000' }, agent: { channel_id: 100 } });
  // No scene is stored, and JSON leaves out undefined values, so extra holds the launch parameters
  // alone.
  expect(getChannelPubData(conf, true)).toMatchObject({
    game: { game_id: '10001' },
    device: { virtual_code: 'v1', extra: '{"minigame":{"from":"ad"}}' },
  });
});
