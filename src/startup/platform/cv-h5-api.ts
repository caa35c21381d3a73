import { host } from '#host/current';
import type { ChannelPage } from '#host/host';
import { type Fields, fields, text } from '../sdk/records';
import { HttpCode } from '../web-server/enums';
import { __Route, type WebCallback } from '../web-server/http-util';
import { answerOnce, PATIENCE } from './answer-once';
import { pe_adPlayState } from './definitions';
import { PageApi } from './page-api';
import type { LoginData } from './pe-api';
import type { PaymentRecord, RoleData } from './records';
import { starred } from './starred';

const isAgreed = (answer: unknown): boolean => text(fields(answer).ret) === '1';

/** The maker's channel page, which hands the services of its platform over. */
export class CVH5Api extends PageApi {
  /** As the page gives it at the login. */
  sdkConfig: Record<string, unknown> | undefined;

  private get page(): ChannelPage | undefined {
    return host.page?.channel;
  }

  login(callback: WebCallback): void {
    const answer = answerOnce(callback, { code: HttpCode.Not_Found, msg: '链接超时' }, PATIENCE);
    this.page?.initSdk(config => {
      this.sdkConfig = config;
      this.cvh5Login(config, answer);
    });
  }

  cvh5Login(config: Record<string, unknown>, callback: WebCallback): void {
    const { game_id, session_id, channel_id, game_ver, uid, game_channel_id } = fields(config);
    const body = {
      platform_id: 2,
      app_id: game_id,
      param1: session_id,
      param2: null,
      param3: null,
      options: '{}',
      version: this.sdk.gameVersion,
      systemInfo: '{}',
      sdk_version: this.sdk.version,
      channel_id,
      game_ver,
      uid,
      game_channel_id,
    };
    this.httpUtil.request<LoginData>(__Route.login, body, reply => {
      if (reply.code === HttpCode.OK && reply.data) this.login2(reply.data);
      callback(this.identify(reply));
    });
  }

  login2({ prefix, access_token, user_id }: LoginData): void {
    this.page?.onLoginRsp({ prefix: text(prefix), token: text(access_token), uid: text(user_id) });
  }

  override upploadRoleData(role: RoleData & { ext_data?: Fields }): void {
    this.page?.uploadUserData({
      ...role,
      party_name: role.association_name,
      zone_id: role.server_zone_id,
      zone_name: role.server_zone_name,
      ext_data: { ...role.ext_data, role_power: 0, role_vip_level: 0 },
    });
  }

  showRewardedVideoAd(callback: (state: pe_adPlayState) => void): void {
    this.page?.showRewordVideoAd(answer =>
      callback(isAgreed(answer) ? pe_adPlayState.success : pe_adPlayState.fail),
    );
  }

  pay(record: PaymentRecord, callback: WebCallback): void {
    const { cp_trade_sn, role_id, role_name, role_level, server_id, server_name } = record;
    const { product_name, product_id, product_amount, total_charge, callback_url, extra_data, rate } = record;
    const order = {
      order_id: cp_trade_sn,
      role_uid: role_id,
      role_name,
      role_level,
      server_id,
      server_name,
      product_name,
      product_id,
      pay_info: '',
      product_count: product_amount,
      // In fen.
      real_pay_money: total_charge,
      notify_url: callback_url,
      extra_data,
      rate,
      currency_code: 'RMB',
      product_count_limit: -1,
    };
    this.page?.buy(order, answer => {
      if (isAgreed(answer)) callback({ code: HttpCode.OK, msg: '充值成功', data: record });
      else callback({ code: HttpCode.Error, msg: '充值失败', data: record });
    });
  }

  override checkContent(content: string, _kind: number, callback: WebCallback): void {
    this.page?.verifyChatContent({ content }, answer => {
      if (isAgreed(answer)) callback({ code: HttpCode.OK, msg: '检测成功', data: answer });
      else callback({ code: HttpCode.Error, msg: '检测失败', data: starred(content) });
    });
  }

  override openURL(url: string): void {
    const sdk = this.page?.channelSdk;
    if (host.kind === 'browser') sdk?.callUrl(url);
    else sdk?.openUrlInApp(url);
  }
}
