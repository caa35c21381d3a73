/*
 * Serves the game inside a channel page by translating its requests into calls on the page's
 * channel object and the answers back into web replies or ad states. A login first asks the page
 * for its configuration, sends the ids from it to the web server, and tells the page who was
 * accepted before the caller hears. Videos, payments and content checks share one helper, agreed,
 * which reduces the page's answer to consent or refusal. Only the login limits its own time here.
 */
import { guarded } from '#engine/errors';
import { ask } from '#host/answer';
import { host } from '#host/current';
import type { ChannelPage, PageAnswer } from '#host/host';
import { type Fields, fields, text } from '../sdk/records';
import { HttpCode } from '../web-server/enums';
import { __Route, type WebCallback } from '../web-server/http-util';
import { answerOnce, NO_ANSWER, PLAYER_TIME } from './answer-once';
import { pe_adPlayState } from './definitions';
import { PageApi } from './page-api';
import type { LoginData } from './pe-api';
import type { PaymentRecord, RoleData } from './records';
import { starred } from './starred';

/** The maker's channel page, which hands the services of its platform over. */
export class CVH5Api extends PageApi {
  /** As the page gives it at the login. */
  sdkConfig: Record<string, unknown> | undefined;

  /**
   * The assertions hold because CorvaneSdk creates this class only in a browser whose page has a
   * channel.
   */
  private get page(): ChannelPage {
    return host.page!.channel!;
  }

  async login(callback: WebCallback): Promise<void> {
    // The page may have the player log in first.
    const answer = answerOnce(callback, NO_ANSWER, PLAYER_TIME);
    // initSdk is given a single callback for the configuration; ask turns that into a result that
    // can also be a failure, which is answered below without reaching the web server.
    const start = await ask<Record<string, unknown>>(({ success }) =>
      this.page.initSdk(config => success?.(config)),
    );
    if (!start.ok) {
      answer({ code: HttpCode.Not_Found, msg: start.error.errMsg ?? '' });
      return;
    }
    this.sdkConfig = start.value;
    this.cvh5Login(start.value, answer);
  }

  cvh5Login(config: Record<string, unknown>, callback: WebCallback): void {
    // The page supplies these ids, game_channel_id included, so nothing is chosen by operating
    // system as on the mini-game hosts.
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
      // Only an accepted login is passed to the page; the callback gets the reply in either case.
      if (reply.code === HttpCode.OK && reply.data) this.login2(reply.data);
      callback(this.identify(reply));
    });
  }

  login2({ prefix, access_token, user_id }: LoginData): void {
    // This runs before cvh5Login calls back, so an exception escaping from the page would leave
    // the login unanswered. The page knows access_token as token and user_id as uid.
    guarded('channel page', () =>
      this.page.onLoginRsp({ prefix: text(prefix), token: text(access_token), uid: text(user_id) }),
    );
  }

  override upploadRoleData(role: RoleData & { ext_data?: Fields }): void {
    // The role's own fields go along unchanged, with the page's names for party and zone added.
    // Inside ext_data the two zeros follow the spread, so they replace whatever power or VIP level
    // the role carries; a missing ext_data simply adds nothing.
    guarded('channel page', () =>
      this.page.uploadUserData({
        ...role,
        party_name: role.association_name,
        zone_id: role.server_zone_id,
        zone_name: role.server_zone_name,
        ext_data: { ...role.ext_data, role_power: 0, role_vip_level: 0 },
      }),
    );
  }

  async showRewardedVideoAd(callback: (state: pe_adPlayState) => void): Promise<void> {
    // The page tells only consent or refusal, so this yields success or fail and never error. A
    // page that stays silent is ended by the limit in CorvaneSdk.
    const watched = await agreed(answer => this.page.showRewordVideoAd(answer));
    callback(watched ? pe_adPlayState.success : pe_adPlayState.fail);
  }

  async pay(record: PaymentRecord, callback: WebCallback): Promise<void> {
    const { cp_trade_sn, role_id, role_name, role_level, server_id, server_name } = record;
    const { product_name, product_id, product_amount, total_charge, callback_url, extra_data, rate } = record;
    // The page has its own names for the record's values: cp_trade_sn becomes order_id and
    // product_amount becomes product_count. The amount is already converted, so a price of 6 yuan
    // arrives as '600' and must not be multiplied again.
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
    const paid = await agreed(answer => this.page.buy(order, answer));
    if (paid) callback({ code: HttpCode.OK, msg: '充值成功', data: record });
    else callback({ code: HttpCode.Error, msg: '充值失败', data: record });
  }

  override async checkContent(content: string, _kind: number, callback: WebCallback): Promise<void> {
    // The kind of text is not passed on. When the page agrees, passed is its whole reply, which
    // serves as the data of the answer.
    const passed = await agreed(answer => this.page.verifyChatContent({ content }, answer));
    if (passed) callback({ code: HttpCode.OK, msg: '检测成功', data: passed });
    else callback({ code: HttpCode.Error, msg: '检测失败', data: starred(content) });
  }

  override openURL(url: string): void {
    const { channelSdk } = this.page;
    if (host.kind === 'browser') channelSdk.callUrl(url);
    else channelSdk.openUrlInApp(url);
  }
}

/** The page's answer when it agrees; one that breaks down has refused. */
async function agreed(call: (answer: (reply: PageAnswer) => void) => void): Promise<Fields | undefined> {
  const answer = await ask<PageAnswer>(({ success }) => call(reply => success?.(reply)));
  const reply = fields(answer.ok ? answer.value : undefined);
  // Only a ret that reads '1' as text counts as consent. Another value, a missing one or a failed
  // call gives undefined, so callers can simply test for truth.
  return text(reply.ret) === '1' ? reply : undefined;
}
