/*
 * Connects the game's channel interface to the member layer. Requests are reshaped into the fields
 * that memberSdk takes, and a login or purchase result is split by its ret code into the game's
 * success and fail callbacks. Promises are dropped with void, so the game learns an outcome
 * through the callbacks it passed. Rewarded advertisements bypass the member layer and come from
 * the host.
 */
import { host } from '#host/current';
import type { ChannelAdapter, Purchase, RoleData } from './channel-adapter';
import { memberSdk } from './member-sdk';
import { RoadQuery } from './payment-roads';
import { fields, text } from './records';
import { storedRecord } from './store';
import { tell } from './tell';

/** The member layer's events by the kind of report that the game names. */
const EVENTS: Record<number, string> = { 1: 'enter_server', 2: 'create_role', 6: 'user_play_game' };

/** The channel of the WeChat and ByteDance mini games. */
export const memberChannel: ChannelAdapter = {
  init(config, _game, onStart) {
    const { game_name, game_ver, offer_id, company_id, android_app_id, ios_app_id } = config;
    memberSdk.tqInit(
      {
        game_name,
        game_ver,
        offer_id,
        company_id,
        android_game_id: android_app_id,
        ios_game_id: ios_app_id,
      },
      result => {
        // Runs whatever the result says, and before the game's own callback hears of it.
        onStart({});
        tell(config.success, result);
      },
    );
  },
  login({ success, fail, showTurningIcon }) {
    void memberSdk.tqLogin(result => {
      if (result.ret !== 1) return fail(result);
      const member = fields(result.data);
      success({
        session_id: text(member.access_token),
        uid: text(fields(member.game_user).game_user_id),
        game_ver: text(storedRecord('game_config').game_ver),
      });
    }, showTurningIcon);
  },
  uploadRoleData(role: RoleData) {
    // An event named by the caller wins. Otherwise action '2' becomes 'create_role', while 3 or a
    // missing action finds no entry and becomes 'upload_role'.
    const event = role.event ?? EVENTS[Number(role.action)] ?? 'upload_role';
    memberSdk.getRoleRecord({ ...role, event });
  },
  buy({ success, fail, ...order }: Purchase) {
    void memberSdk.changeWxMiniPay(
      order,
      result => {
        const { show_type, url } = fields(result.data);
        // Some accepted purchases still need a link shown to the player; the game's success
        // callback does not wait for it.
        if (result.ret === 1 && show_type === 1) void memberSdk.showPaymentLink(text(url));
        tell(result.ret === 1 ? success : fail, result);
      },
      RoadQuery.Purchase,
    );
  },
  share: ({ type, query, options }) => void memberSdk.shareWxMessage(type, query, options),
  createAd({ adUnitId, errorCallback }) {
    // Thrown to the caller at once: errorCallback is attached only once there is an ad.
    if (!host.ads) throw new Error('no advertisements on this host');
    const ad = host.ads.rewardedVideo(adUnitId);
    if (errorCallback) ad.onError(errorCallback);
    return ad;
  },
  toSurvey: request => void memberSdk.toSurvey(request),
  getClickData: memberSdk.getClickData,
  getGameClubData: request => void memberSdk.getGameClubData(request),
  installShortcut: handlers => void memberSdk.addShortcut(handlers),
  toService: options => void memberSdk.toService(options),
  toSubscribeMessage: request => void memberSdk.toSubscribeMessage(request),
  verifyChatContent: (check, callback) => void memberSdk.verifyChatContent(check, callback),
  popupActivity: request => void memberSdk.popupActivity(request),
};
