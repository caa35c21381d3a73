/*
 * Takes the game's calls, reports logins, roles and orders to the maker's back end, and passes the
 * work that depends on the channel to an adapter. The state shared by the calls is _tqConfig:
 * pxInit fills the game part, onLoginRsp the user and pxUploadRoleData the role, and later reports
 * read from it. The game should therefore call them in that order, or the reports go out without a
 * user. Reports go through one signing post method, and channels without statistics skip them and
 * go straight to the adapter.
 */
import type { Answer } from '#host/answer';
import { host } from '#host/current';
import type { VideoAd } from '#host/services';
import { settings } from '#settings';
import { base64Json } from './base64';
import type {
  AdRequest,
  ChannelAdapter,
  LoginRecord,
  LoginRequest,
  Purchase,
  RoleData,
  SdkConfig,
  ShareRequest,
  TqConfig,
} from './channel-adapter';
import { getChannelPubData, signedForChannel } from './channel-record';
import { channelRequest, readStore, writeStore } from './channel-store';
import type { ServiceOptions } from './customer-service';
import type { ContentCheck, GameClubRequest, SubscribeRequest, SurveyRequest } from './features';
import type { PopupRequest } from './gift-popup';
import { type Callback, type Fields, fields, type Handlers, type SdkResult, text, whole } from './records';
import type { ClickRequest } from './reports';
import { tell } from './tell';

/**
 * Sent as sdk_ver in the device part of each report.
 */
const SDK_VERSION = '1.9.4';

/** These channels report to their own platforms alone. */
const WITHOUT_STATISTICS = [336, 349];

/** The maker's SDK as the game knows it: statistics of logins, roles and orders, and the channel's own services. */
export class ChannelSdk {
  readonly _tqConfig: TqConfig = {
    px_game_conf: { sign_ver: '1', channel_id: 0 },
    px_login_rsp: {},
    px_role_info: {},
  };

  constructor(readonly channelAdapter: ChannelAdapter) {}

  /**
   * Writes the ids for this device into the caller's own config, so the adapter finds them there
   * too. A device that is not Android gets the iOS ids.
   */
  pxInit(config: SdkConfig): void {
    const onAndroid = host.device.os() === 'android';
    config.game_channel_id = onAndroid ? config.android_game_channel_id : config.ios_game_channel_id;
    config.mapping_game_id = onAndroid ? config.android_app_id : config.ios_app_id;

    const { game_id, game_name, game_ver, game_channel_id, mapping_game_id } = config;
    // The id comes as a string but is kept as a number, which the lookup in WITHOUT_STATISTICS
    // depends on: '336' would not match 336.
    const channel_id = whole(config.channel_id);
    const game = { game_id, game_name, channel_id, game_channel_id };
    // Set before the adapter starts, because its answer writes sign_ver into this very record.
    // Until then version '1' is used for signing.
    this._tqConfig.px_game_conf = {
      ...game,
      game_ver,
      mapping_game_id,
      sdk_ver: SDK_VERSION,
      sign_ver: '1',
    };
    this.channelAdapter.init(config, game, ({ sign_ver }) => {
      this._tqConfig.px_game_conf.sign_ver = sign_ver || '1';
    });
  }

  pxLogin(request: LoginRequest): void {
    this.channelAdapter.login(request);
  }

  /** The game server has accepted the login: its answer is the platform's second login. */
  onLoginRsp(record: LoginRecord): void {
    const { prefix } = record;
    const user = text(record.user_id);
    // Cuts everything up to and including the first occurrence of the prefix: 'px_u1' with 'px_'
    // becomes 'u1'. An id without the prefix stays as it is.
    if (prefix && user.includes(prefix)) record.user_id = user.slice(user.indexOf(prefix) + prefix.length);
    record.sign_ver = this.signVersion;
    // Read after the id has been cut, so that the report and the stored login use the same id.
    const { user_id, access_token, success } = record;

    // Without statistics the adapter's uploadLogin takes over the record along with its handlers.
    // Where the adapter has none, success is told at once, so that the game is not left waiting.
    if (!this.hasStatistics) {
      if (this.channelAdapter.uploadLogin) this.channelAdapter.uploadLogin(record);
      else tell(success, { ret: 1, content: {}, msg: '' });
    } else {
      void this.reportLogin(record);
    }
    // Does not wait for the report: orders and role reports carry the user even if the login
    // report fails later.
    this._tqConfig.px_login_rsp = { user_id, access_token };
  }

  /**
   * Adds the user and the signature version to the game's own object, then passes that object on.
   * Before a login the user is undefined.
   */
  pxUploadRoleData(role: RoleData): void {
    role.user_id = this._tqConfig.px_login_rsp.user_id;
    role.sign_ver = this.signVersion;
    const { role_id, role_name, role_level, server_id, server_name, server_zone_id, server_zone_name } = role;
    // Replaces the whole record, so a field missing from this report does not keep its value from
    // an earlier one.
    this._tqConfig.px_role_info = {
      role_id,
      role_name,
      role_level,
      server_id,
      server_name,
      server_zone_id,
      server_zone_name,
    };
    // The statistic runs in the background and its outcome does not hold up the channel, which
    // gets the role with or without statistics.
    if (this.hasStatistics) void this.reportRole(role);
    this.channelAdapter.uploadRoleData?.(role, this._tqConfig);
  }

  /**
   * Pays only after the back end has accepted the order statistic. If that fails, order.fail is
   * told and the channel's buy is never reached.
   */
  async pxBuy(order: Purchase): Promise<void> {
    order.user_id = this._tqConfig.px_login_rsp.user_id;
    order.sign_ver = this.signVersion;
    // Here the channel gets no second argument, as there is no answer to hand on.
    if (!this.hasStatistics) return this.channelAdapter.buy(order);
    const reply = await this.post('/v1/payment/order', {
      user_id: order.user_id,
      game_role_id: order.role_id,
      game_role_level: order.role_level,
      game_role_name: order.role_name,
      server_id: order.server_id,
      server_name: order.server_name,
      goods_id: order.product_id,
      goods_name: order.product_name,
      trade_sn: order.cp_trade_sn,
      amount: order.total_charge,
      callback_url: order.callback_url,
      extra_data: order.extra_data || '',
      sign_ver: order.sign_ver,
    });
    if (answered(reply, order.fail, '支付请求失败')) this.channelAdapter.buy(order, reply.value.content);
  }

  // What only the channel knows how to do.

  pxShareWxMessage(request: ShareRequest): void {
    this.channelAdapter.share(request);
  }

  /** Throws where the host cannot make one. */
  pxCreateWxAd(request: AdRequest): VideoAd {
    return this.channelAdapter.createAd(request);
  }

  pxToSurvey(request: SurveyRequest): void {
    this.channelAdapter.toSurvey(request);
  }

  pxGetClickData(request: ClickRequest): void {
    this.channelAdapter.getClickData(request);
  }

  pxGetGameClubData(request: GameClubRequest): void {
    this.channelAdapter.getGameClubData(request);
  }

  pxInstallShortcut(request: Handlers): void {
    this.channelAdapter.installShortcut(request);
  }

  pxToService(options?: ServiceOptions): void {
    this.channelAdapter.toService(options);
  }

  pxToSubscribeMessage(request: SubscribeRequest): void {
    this.channelAdapter.toSubscribeMessage(request);
  }

  pxVerifyChatContent(check: ContentCheck, callback: (ret: number, reply: unknown) => void): void {
    this.channelAdapter.verifyChatContent(check, callback);
  }

  pxPopupActivity(request: PopupRequest): void {
    this.channelAdapter.popupActivity(request);
  }

  /**
   * Read from the record at each use, since the adapter may deliver another version after pxInit
   * has returned.
   */
  private get signVersion(): string {
    return this._tqConfig.px_game_conf.sign_ver;
  }

  private get hasStatistics(): boolean {
    return !WITHOUT_STATISTICS.includes(this._tqConfig.px_game_conf.channel_id);
  }

  /**
   * Sends the link id stored for this user by an earlier login, or an empty string the first time,
   * and keeps the one that comes back.
   */
  private async reportLogin({ user_id, success, fail, sign_ver }: LoginRecord): Promise<void> {
    // One key for each user, such as second_login_u1; reportRole reads the same key, so the two
    // must stay alike.
    const linkKey = `second_login_${user_id}`;
    const reply = await this.post('/v1/data/statistic', {
      user_id,
      user_name: '',
      gender: '',
      birth: '',
      tel_num: '',
      extra_data: '',
      kelp_user_id: fields(readStore(linkKey)).kelp_user_id ?? '',
      sign_ver,
    });
    // answered has already told the game about the failure, so there is nothing left to do but
    // stop.
    if (!answered(reply, fail, '二次登录回调失败')) return;
    const { kelp_user_id } = fields(reply.value.content);
    // An answer without an id leaves the stored link untouched.
    if (kelp_user_id) writeStore(linkKey, { kelp_user_id });
    tell(success, reply.value);
  }

  /**
   * Nobody is told how this report ended; the reply is dropped.
   */
  private async reportRole(role: RoleData): Promise<void> {
    // Just null and undefined become '-1'; 0 and an empty string are sent as they are.
    const optional = (value: unknown) => value ?? '-1';
    // In extra_data the game's own details are spread first, so role_power and role_vip_level win
    // over details of the same name.
    await this.post('/v1/data/statisticRoleInfo', {
      user_id: role.user_id,
      role_level: role.role_level,
      role_name: role.role_name,
      role_id: role.role_id,
      role_type: role.role_type,
      role_gender: role.role_gender,
      server_id: role.server_id,
      server_name: role.server_name,
      kelp_user_id: fields(readStore(`second_login_${role.user_id}`)).kelp_user_id ?? '',
      extra_data: base64Json({
        ...fields(role.extra_data),
        role_power: role.role_power,
        role_vip_level: role.vip_level,
      }),
      type: role.action,
      role_power: role.role_power,
      camp_id: optional(role.camp_id),
      camp_name: optional(role.camp_name),
      association_id: optional(role.association_id),
      association_name: optional(role.association_name),
      association_rank: optional(role.association_rank),
      association_position: optional(role.association_position),
      zone_id: optional(role.server_zone_id),
      zone_name: optional(role.server_zone_name),
      sign_ver: role.sign_ver,
    });
  }

  /**
   * Signs the complete body, public record and verify together, so nothing may be added to it
   * afterwards.
   */
  private post(path: string, verify: Fields): Promise<Answer<SdkResult>> {
    const conf = this._tqConfig.px_game_conf;
    const data = signedForChannel({ ...getChannelPubData(conf), verify }, conf);
    return channelRequest({ url: settings.maker.channelApi + path, data });
  }
}

/** Whether the back end agreed; if not, the game has been told. */
function answered(
  reply: Answer<SdkResult>,
  fail: Callback | undefined,
  msg: string,
): reply is { ok: true; value: SdkResult } {
  // Without a usable reply the game gets ret 0 and the caller's message. If the back end replied
  // with a ret other than 1, its own answer is passed on unchanged.
  if (!reply.ok) tell(fail, { ret: 0, content: reply.error, msg });
  else if (reply.value.ret !== 1) tell(fail, reply.value);
  // Being true also narrows the type, which lets callers read reply.value without another check.
  return reply.ok && reply.value.ret === 1;
}
