/*
 * Logs the host's player in with the back end, stores the member and starts the work that depends
 * on it. tqLogin trades the host's code for a member record, answers the game, and then fills
 * member and the store, from which later requests take their ids. Flags that storeMember keeps
 * under the member's id go back to the back end through credentials at a later login.
 * uploadUserLogin reports a role separately and relies on the ids stored before.
 */
import { host } from '#host/current';
import { introducePlayer } from './attribution';
import { failure, postQuietly, postSigned } from './backend';
import { getClick } from './clicks';
import { retryGiftNotices } from './gift-notices';
import { member } from './member';
import { checkOrderStatus } from './order-checks';
import { settleOpenPayments } from './payment-notices';
import { getPubData, withVerify } from './public-record';
import { type Callback, type Fields, fields, parsed, type RoleRecord, text } from './records';
import { forget, memberId, store, stored, storedRecord, storedText } from './store';
import { tell } from './tell';

/** Makes the host's player a member of the maker's platform. */
export async function tqLogin(callback: Callback, showTurningIcon?: () => void): Promise<void> {
  const post_url = `${member.endpoints.member_api}/v2/oauth/thirdOpenAuthorize`;
  const login = await host.account?.login();
  const code = login?.ok ? login.value.code : undefined;
  // There is no code if the host has no account feature, refuses the login or succeeds with an
  // empty code. The game then gets ret 0 with the post_url, and the back end is not asked.
  if (!code) {
    const error = login?.ok ? login.value : login?.error;
    return tell(callback, { ret: 0, data: error, post_url, msg: text(error?.errMsg) });
  }

  const record = getPubData();
  const verify = { ...fields(record.verify), ...credentials(code) };
  const reply = await postSigned(post_url, { ...record, verify });
  const content = fields(reply.content);
  // ret 1 without a game_user_id also counts as a failure, because storeMember builds its keys
  // from that id.
  if (reply.ret !== 1 || !text(fields(content.game_user).game_user_id)) {
    return tell(callback, failure(reply));
  }
  // The game may rely on the stored member of the last login until it has heard of this one.
  tell(callback, { ret: 1, data: loginResult(content), msg: reply.msg });
  member.player = {
    openId: text(content.openid),
    userId: fields(content.game_user).game_user_id,
    isNew: content.is_new === true,
  };
  introducePlayer();
  storeMember(content);
  forget('currentRole');
  member.showTurningIcon = showTurningIcon;
  void getClick({}, 'login_minigame');
  if (content.is_debug === 1) void getClick({}, 'minigame_params', 1);
  // Must follow storeMember: the notices are sent with the openid and plat_user_id that it stores.
  retryGiftNotices();
  settleOpenPayments();
  // A missing, zero or non-numeric kf_type becomes 1.
  if (host.kind === 'bytedance') member.kf_config = { kf_type: Number(content.kf_type) || 1 };
  checkOrderStatus('login');
}

function credentials(code: string): Fields {
  const uid = memberId();
  return {
    code,
    third_open_id: '',
    is_replace: false,
    is_log: 1,
    is_pre_game: stored(`is_pre_game_${uid}`) ?? 0,
    bind_type: stored(`bind_type_${uid}`) ?? 0,
    ...(text(member.start_extra) && { extra: member.start_extra }),
  };
}

function loginResult(content: Fields): Fields {
  // The JSON round trip below gives the game objects of its own, so changes made in the callback
  // do not reach the content that storeMember reads next. The game is given the prefixed id if
  // there is one, while storeMember keeps the plain game_user_id.
  const user = fields(content.game_user);
  return {
    ...fields(parsed(JSON.stringify(content))),
    game_user: { ...user, game_user_id: user.prefix_user_id || user.game_user_id },
    game_switch: stored('game_switch') === 2 ? content.is_pre_game : 0,
    ...embeddedGame(content.is_pre_game),
    mix_game_id: content.mix_game_id || storedText('mix_game_id') || '0',
  };
}

/** Whether a second game opens inside this one, and after how long it may be left. */
function embeddedGame(origin: unknown): Fields {
  const { type, sub_type, ad_time, nature_time } = storedRecord('open_embedgame_config');
  const answer = (open_embedgame: boolean, back_time: unknown) => ({
    open_embedgame,
    embedgame_config: { back_time },
  });
  // Only type 2 can open the second game. Then origin 1 with sub_type 2 stays closed, origin 2
  // with sub_type 3 and no nature_time opens with a back_time of 180, and an origin other than 1
  // or 2 opens with 0.
  if (type !== 2) return answer(false, 0);
  if (origin === 1) return answer(sub_type === 1 || sub_type === 3, ad_time || 0);
  if (origin === 2) return answer(sub_type === 2 || sub_type === 3, nature_time || 180);
  return answer(true, 0);
}

function storeMember(content: Fields): void {
  const user = fields(content.game_user);
  const uid = text(user.game_user_id);
  store('game_user_id', user.game_user_id);
  store('plat_user_id', user.plat_user_id);
  for (const key of ['openid', 'wx_key', 'access_token', 'kf_wx_id', 'wx_app_id', 'survey_app_id']) {
    store(key, content[key]);
  }
  store('user_name', content.user_show_name);
  store('minigame_regex', content.regex);
  store('origin_id', user.game_origin_id);
  store(`is_pre_game_${uid}`, content.is_pre_game);
  store(`bind_type_${uid}`, content.bind_type);
  store('created_at', user.created_at || localDateText());
  if (content.sdk) store(`zone_id_${uid}`, fields(content.sdk).zone_id ?? 0);
}

function localDateText(): string {
  const now = new Date();
  const two = (value: number) => String(value).padStart(2, '0');
  // getMonth counts from 0, hence the added 1; two pads, so hour 9 becomes 09.
  const date = [now.getFullYear(), two(now.getMonth() + 1), two(now.getDate())].join('-');
  return `${date} ${[now.getHours(), now.getMinutes(), now.getSeconds()].map(two).join(':')}`;
}

/** Reports that the member entered a server with a role. */
export function uploadUserLogin(role: RoleRecord): void {
  const { server_name, server_id, role_name, role_id, role_level, server_zone_id } = role;
  // Nothing waits for the reply, so the caller does not learn whether the report arrived.
  void postQuietly(
    `${member.endpoints.member_api}/v2/oauth/userLoginLog`,
    withVerify({
      open_id: storedText('openid'),
      plat_user_id: storedText('plat_user_id'),
      game_user_id: memberId(),
      server_name,
      server_id,
      role_name,
      role_id,
      role_level,
      server_zone_id,
    }),
  );
}
