/*
 * Asks the back end which way of paying is open to the player and acts on the answer. The reply
 * may lead the player to another client, let a purchase go on to sendOrder, or refuse it. A secret
 * from an earlier switch is stored for each member and sent along with the next question, so the
 * back end sees it again. The latest switching answer is also kept in member.clientIsCloseConfig
 * for the run.
 */
import { host } from '#host/current';
import { postSigned } from './backend';
import { replaceClient } from './client-switch';
import { getMiniGameType } from './game-type';
import { loginClient, payToClient } from './links';
import { member } from './member';
import { sendOrder } from './orders';
import { withVerify } from './public-record';
import {
  type Callback,
  type Fields,
  fields,
  type Order,
  type RoadAnswer,
  type RoleRecord,
  text,
  whole,
} from './records';
import { memberId, store, stored, storedText } from './store';
import { tell } from './tell';

/** Why the back end is asked. */
export enum RoadQuery {
  /**
   * The numbers go to the back end as the type of the question, so they must not be renumbered.
   */
  Start = 1,
  Role = 2,
  Purchase = 3,
  Service = 4,
}

/**
 * The ios_pay_ban_status that leads the player to another client.
 */
const OTHER_CLIENT = 2;

/**
 * Asks the back end how this player pays. A purchase then goes on or ends; a question for customer service is answered
 * with whether the player is led to another client instead.
 */
export async function changeWxMiniPay(
  order: Order,
  callback: Callback,
  type: RoadQuery.Purchase,
): Promise<void>;
export async function changeWxMiniPay(
  role: RoleRecord,
  callback: (answer: RoadAnswer) => void,
  type: Exclude<RoadQuery, RoadQuery.Purchase>,
): Promise<void>;
/**
 * The callback takes never so that both overloads fit; the casts below restore the type that
 * belongs to each query. Start and Role end with the switch and do not call it.
 */
export async function changeWxMiniPay(
  record: Order,
  callback: (answer: never) => void,
  type: RoadQuery,
): Promise<void> {
  const reply = await postSigned(
    `${member.endpoints.game_api}/miniWechatGame/iosCutPayLink`,
    withVerify(question(record, type)),
    'SORT2',
  );
  const answer: RoadAnswer = fields(reply.content);
  // Any ret but 1 means no switch, so a failed question does not by itself stop a purchase.
  const switches = reply.ret === 1 && answer.ios_pay_ban_status === OTHER_CLIENT;
  if (switches) host.dialogs?.hideLoading();
  if (type === RoadQuery.Service) {
    return decideService(answer, switches, record, callback as (answer: RoadAnswer) => void);
  }
  if (switches) switchClient(answer, record, type);
  if (type === RoadQuery.Purchase) purchase(answer, switches, record, callback as Callback);
}

function question(record: Order, type: RoadQuery): Fields {
  const uid = memberId();
  const info = host.device.info();
  const onByteDance = host.kind === 'bytedance';
  // An empty text is sent as -1 too. The is_ad_user field uses ?? instead, so that a stored 0 is
  // kept.
  const known = (key: string) => storedText(key) || -1;
  return {
    origin_id: known('origin_id'),
    plat_user_id: known('plat_user_id'),
    game_user_id: known('game_user_id'),
    user_name: known('user_name'),
    role_id: record.role_id ?? -1,
    server_id: record.server_id ?? -1,
    level: whole(record.role_level),
    money: whole(record.total_charge),
    pw: storedText(`payLinkPw_${uid}`),
    type,
    is_ad_user: stored(`is_pre_game_${uid}`) ?? -1,
    flag: getMiniGameType('public'),
    version: host.device.environment(),
    app_version: onByteDance ? info.version || '0' : info.version,
    ...(onByteDance && { app_name: info.appName ?? '' }),
  };
}

function decideService(
  answer: RoadAnswer,
  is_vip: boolean,
  role: RoleRecord,
  callback: (answer: RoadAnswer) => void,
): void {
  if (host.kind === 'bytedance') {
    // Here the answer is only remembered, without a switch. An answer that asks for none
    // overwrites an earlier one.
    member.clientIsCloseConfig = is_vip ? { ...answer, is_vip } : { is_vip };
  } else if (is_vip) {
    switchClient(answer, role, RoadQuery.Service);
  }
  tell(callback, { ...answer, is_vip });
}

function switchClient(answer: RoadAnswer, role: RoleRecord, type: RoadQuery): void {
  // Stored before the player is led away; question sends it back as pw under the same member's
  // key.
  store(`payLinkPw_${memberId()}`, answer.jump_secret);
  member.clientIsCloseConfig = answer;
  // The second argument is true only if button is not 1 and the query is not Start: a purchase
  // with button 0 gives true, the same answer at the start gives false.
  if (answer.strategy === 1) void payToClient(answer, answer.button !== 1 && type !== RoadQuery.Start);
  if (answer.strategy === 2) loginClient(answer);
  if (answer.strategy === 3) {
    replaceClient(
      {
        role_id: role.role_id ?? '-1',
        role_name: role.role_name ?? '-1',
        role_level: role.role_level ?? '-1',
        server_id: role.server_id ?? '-1',
        server_name: role.server_name ?? '-1',
      },
      () => {},
    );
  }
}

function purchase(answer: RoadAnswer, switched: boolean, order: Order, callback: Callback): void {
  // Excludes a switch, which needs status 2 where this needs 0. A ByteDance player on Android is
  // never refused here.
  const refused =
    host.kind === 'bytedance' && host.device.os() !== 'android' && answer.ios_pay_ban_status === 0;
  if (!switched && !refused) return void sendOrder(order, callback, answer);
  if (refused) {
    host.dialogs?.hideLoading();
    // Not awaited: the callback hears of the cancelled purchase while the dialog may still be
    // open. After a switch no dialog is shown, only the callback is told.
    void host.dialogs?.ask({
      content: text(answer.jump_content) || '暂时不支持该功能，如有问题请联系客服处理！',
      confirmText: text(answer.jump_content_title) || '我知道了',
      showCancel: false,
    });
  }
  // No order has been placed.
  tell(callback, { ret: 0, data: answer, msg: '取消支付' });
}
