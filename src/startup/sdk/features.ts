/*
 * Carries the game's requests for reminders, shortcuts, game club data, surveys and content checks
 * to the current host or the back end. Host features are called through optional chaining or after
 * a check that they exist, so a host without one leads to the failure handler and not to an
 * exception. The outcome goes through tell to one of the two handlers, or to the single callback
 * of the content check. Game club data and content checks are also posted, signed, to the back
 * end.
 */
import type { Answer } from '#host/answer';
import { host } from '#host/current';
import { settings } from '#settings';
import { postSigned } from './backend';
import { member } from './member';
import { withVerify } from './public-record';
import { fields, type Handlers, type RoleRecord, text } from './records';
import { getClickData } from './reports';
import { memberId, storedRecord, storedText } from './store';
import { tell } from './tell';

const NOT_OFFERED = { ret: 0, content: {}, msg: '当前终端暂不支持该功能' };

/** Host applications that can tell whether the shortcut exists. */
const SHORTCUT_APPS = ['Douyin', 'Toutiao', 'live_stream', 'novelapp', 'douyin_lite'];

export interface SubscribeRequest {
  tmplIds: string[];
  success?(result: Record<string, unknown>): void;
  fail?(result: Record<string, unknown>): void;
}

/** Asks the player for reminder messages; either handler hears the host's answer for each template. */
export async function toSubscribeMessage({ tmplIds, success, fail }: SubscribeRequest): Promise<void> {
  // A host without reminders counts as a refusal with an empty error, so the game still hears from
  // fail, with open_id and game_id alone.
  const answer: Answer<Record<string, unknown>> = (await host.reminders?.subscribe(tmplIds)) ?? {
    ok: false,
    error: {},
  };
  const result = answer.ok ? answer.value : answer.error;
  getClickData({ event: 'requestSubscribeMessage', extra_data: JSON.stringify(result) });
  tell(answer.ok ? success : fail, {
    ...result,
    open_id: storedText('openid'),
    game_id: storedRecord('game_config').game_id ?? '',
  });
}

export async function addShortcut({ success, fail }: Handlers): Promise<void> {
  const answer = await host.shortcuts?.add?.();
  if (!answer) return tell(fail, NOT_OFFERED);
  if (answer.ok) return tell(success, { ret: 1, content: answer.value, msg: '添加桌面成功' });
  const { errNo, errCode, errMsg } = answer.error;
  // ret is the host's own number if it gives one: errNo first, then errCode, then 0. An errNo of 0
  // is kept, as ?? passes over only null and undefined.
  tell(fail, { ret: errNo ?? errCode ?? 0, content: answer.error, msg: text(errMsg) });
}

export async function checkShortcut({ success, fail }: Handlers): Promise<void> {
  // Elsewhere the host is not asked at all, and the game hears the same NOT_OFFERED as from a host
  // without check.
  const known = host.device.os() === 'android' && SHORTCUT_APPS.includes(text(host.device.info().appName));
  const answer = known ? await host.shortcuts?.check?.() : undefined;
  if (!answer) return tell(fail, NOT_OFFERED);
  if (answer.ok) {
    return tell(success, { ret: 1, content: answer.value.status, msg: text(answer.value.errMsg) });
  }
  tell(fail, { ret: 0, content: answer.error, msg: text(answer.error.errMsg) });
}

export interface GameClubRequest extends Handlers {
  dataTypeList?: Record<string, unknown>[];
}

/** The host hands over the game club's data encrypted; the back end reads it. */
export async function getGameClubData({ dataTypeList, success, fail }: GameClubRequest): Promise<void> {
  if (!host.gameClub) return tell(fail, { ret: 1001, content: {}, msg: '不支持该功能' });
  // Without a list the host receives one empty record, not an empty list.
  const answer = await host.gameClub.data(dataTypeList ?? [{}]);
  if (!answer.ok) return tell(fail, { ret: 0, content: answer.error, msg: '获取数据失败' });
  const { encryptedData, iv } = answer.value;
  const reply = await postSigned(
    `${member.endpoints.member_api}/v2/oauth/checkWechatShareInfo`,
    withVerify({ open_id: storedText('openid'), data: encryptedData, iv }),
  );
  // Success passes the whole reply on. On failure content holds the error, or the reply itself if
  // it has none.
  if (reply.ret === 1) tell(success, reply);
  else tell(fail, { ret: 0, content: reply.error ?? reply, msg: '解密失败' });
}

export interface SurveyRequest extends RoleRecord, Handlers {
  role_create_time?: string;
  wx_nickname?: string;
  amount?: unknown;
  survey_id?: unknown;
}

export async function toSurvey({ success, fail, ...request }: SurveyRequest): Promise<void> {
  const { game_name, game_ver, game_id } = storedRecord('game_config');
  const { role_id, role_name, role_level, role_create_time, server_id, server_name } = request;
  const { wx_nickname, amount, survey_id, extra_data } = request;
  // The program id stored at login wins over the one in the settings, and || lets an empty stored
  // text fall through. A host that cannot open programs leaves opened undefined, which ends in
  // fail.
  const opened = await host.programs?.open?.({
    appId: storedText('survey_app_id') || settings.maker.surveyProgramId,
    extraData: {
      roleInfo: {
        game_name,
        game_ver,
        game_id,
        plat_user_id: storedText('plat_user_id'),
        game_user_id: memberId(),
        role_id,
        role_name,
        role_level,
        role_create_time,
        server_id,
        server_name,
        wx_nickname,
        amount,
        survey_id,
        extra_data,
      },
    },
  });
  if (opened?.ok) tell(success, { ret: 1, content: opened.value, msg: '跳转成功' });
  else tell(fail, { ret: 0, content: opened?.error, msg: '跳转失败' });
}

export interface ContentCheck {
  /** 1 and 2 are media, whose content is an address; others are text. */
  type: number;
  content: string;
  scene?: unknown;
  media_type?: unknown;
}

export async function verifyChatContent(
  { type, content, scene, media_type }: ContentCheck,
  callback: (ret: number, reply: unknown) => void,
): Promise<void> {
  const open_id = storedText('openid');
  const isMedia = type === 1 || type === 2;
  const onByteDance = host.kind === 'bytedance';
  // For media, media_type falls back to type, so type 1 alone sends media_type 1. A text check on
  // ByteDance carries type 2 and at least an empty scene; elsewhere scene may stay undefined and
  // no type is sent.
  const check = isMedia
    ? {
        media_url: content,
        media_type: media_type ?? type,
        scene: scene ?? '',
        open_id,
        game_user_id: memberId(),
      }
    : { content, scene: onByteDance ? (scene ?? '') : scene, open_id, ...(onByteDance && { type: 2 }) };
  const reply = await postSigned(
    `${member.endpoints.game_api}/miniGame/${isMedia ? 'mediaCheckAsync' : 'msgSecCheckData'}`,
    withVerify(check),
    'SORT2',
  );
  const { ret } = fields(reply.error);
  // With an error, ret comes from the error's own ret: a missing one gives NaN, which || turns
  // into 0, so the callback still gets a number.
  tell(callback, reply.error ? Number(ret) || 0 : reply.ret, reply);
}
