/*
 * Passes what the game tells of its player on to the back end, the conversion tracker and the
 * offer of another client. Role events are kept as role_info, which later click events read back.
 * On WeChat an upload that went through can lead to such an offer. A stored marker ties two events
 * together: leaving the embedded game sets it, and the next upload_role of that role consumes it.
 */
import { host } from '#host/current';
import { settings } from '#settings';
import { attributed, reportAttribution } from './attribution';
import { postSigned } from './backend';
import { base64Json } from './base64';
import { getClick } from './clicks';
import { mayReplaceClient, reached, requestShowReplaceClient } from './client-switch';
import { uploadUserLogin } from './login';
import { member } from './member';
import { checkOrderStatus } from './order-checks';
import { changeWxMiniPay, RoadQuery } from './payment-roads';
import { withVerify } from './public-record';
import { type Fields, type Handlers, type RoleRecord, type Text, text } from './records';
import { forget, memberId, store, stored, storedRecord, storedText } from './store';
import { tell } from './tell';

export interface RoleReport extends RoleRecord {
  event: string;
  role_online_time?: Text;
  role_type?: Text;
  role_gender?: Text;
  role_power?: Text;
  role_vip_level?: Text;
  camp_id?: Text;
  camp_name?: Text;
  association_id?: Text;
  association_name?: Text;
  association_rank?: Text;
  association_position?: Text;
  role_extra?: Fields;
  game_task?: Text;
  task?: Text;
}

interface DepthReport extends Handlers {
  /** Type of the report; 1 is the role's level. */
  id?: Text;
  level?: Text;
}

export interface ClickRequest extends DepthReport {
  event: string;
  extra_data?: unknown;
}

const ROLE_LEVEL = 1;

export function getClickData(request: ClickRequest): void {
  const { event, extra_data } = request;
  // getRoleRecord stored this role, so a click event describes the role as last reported, not as
  // it is at the click.
  const role: RoleRecord = storedRecord('role_info');
  switch (event) {
    case 'depth_action':
      void reportGameData(role, request);
      break;
    case 'tutorial_finish':
      reportTutorial();
      break;
    default:
      void getClick(extra_data === undefined ? role : { ...role, extra_data }, event);
  }
  // followRole looks for this marker at the next upload_role and then reports enter_minigame.
  if (event === 'embedgame_leave') store(`enterMinigame_${text(role.role_id)}`, role.role_id);
}

function reportTutorial(): void {
  const tracker = member.conversionTracker;
  // Without a tutorial method in the tracker nothing is attributed either.
  if (!tracker.reportTutorial) return;
  tell(() => tracker.reportTutorial?.());
  reportAttribution('gdt_tutorial_official', attributed());
}

/** Reports a level that the back end wants to know of. */
export async function reportGameData(role: RoleRecord, request: DepthReport): Promise<void> {
  const levels = member.reportConfig[text(request.id)];
  // Levels are compared as text, so a level of 10 matches a configured '10' but not a configured
  // number 10. An id without a list, or a level not in it, ends here without calling success or
  // fail.
  if (!Array.isArray(levels) || !levels.includes(text(request.level))) return;
  const { role_id, role_name, role_level, server_id, server_name } = role;
  const reply = await postSigned(
    `${member.endpoints.data_api}/v2/appDevice/reportGameData`,
    withVerify(
      { type: request.id, level: request.level, user_id: memberId() },
      { role: { role_id, role_name, role_level, server_id, server_name } },
    ),
  );
  // Only ret 1 counts as success; fail gets the same reply object.
  tell(reply.ret === 1 ? request.success : request.fail, reply);
}

/** Reports what the game tells of the role, and does what follows from it. */
export function getRoleRecord(role: RoleReport): void {
  // This event takes the login upload in place of uploadRole, so it does not reach followRole.
  if (role.event === 'user_play_game') {
    if (host.kind === 'wechat') void changeWxMiniPay(role, () => {}, RoadQuery.Role);
    uploadUserLogin(role);
  } else {
    // A copy, because followRole reads the role after the reply has come, and the game may have
    // changed its object by then.
    void uploadRole({ ...role });
    if (role.event === 'upload_role') {
      void reportGameData(role, { id: ROLE_LEVEL, level: role.role_level });
      checkOrderStatus('show');
    }
    if (role.event === 'create_role') {
      tell(() => member.conversionTracker.reportRoleCreation?.(text(role.role_name)));
    }
  }
  store('role_info', role);
}

async function uploadRole(role: RoleReport): Promise<void> {
  const reply = await postSigned(
    `${member.endpoints.data_api}/v2/appDevice/miniGameRoleInfo`,
    withVerify(
      {
        access_token: storedText('access_token'),
        event: role.event,
        user_id: memberId(),
        is_ad_user: stored(`is_pre_game_${memberId()}`) ?? 0,
      },
      { role: roleFields(role) },
    ),
  );
  // Only reply.error holds this back; a reply with ret 0 and no error still goes on.
  if (!reply.error && host.kind === 'wechat') followRole(role);
}

/**
 * The server's name and id go out as role_server and role_server_id. Some fields fall back to ''
 * or '0' when the game leaves them out, others stay undefined.
 */
function roleFields(role: RoleReport): Fields {
  return {
    role_id: role.role_id,
    role_name: role.role_name,
    role_level: role.role_level,
    role_online_time: role.role_online_time,
    role_server: role.server_name,
    role_server_id: role.server_id ?? '',
    role_type: role.role_type,
    role_gender: role.role_gender,
    role_power: role.role_power ?? '',
    role_vip_level: role.role_vip_level ?? '0',
    camp_id: role.camp_id,
    camp_name: role.camp_name ?? '',
    association_id: role.association_id,
    association_name: role.association_name,
    association_rank: role.association_rank,
    association_position: role.association_position ?? '',
    server_zone_id: role.server_zone_id ?? '',
    role_extra: role.role_extra ? base64Json(role.role_extra) : '',
  };
}

/** Offers another client as soon as the role has come far enough. */
function followRole(role: RoleReport): void {
  // Read once before the events are told apart: for a role that may already switch, no new request
  // is made, and on enter_server it gets the icon.
  const allowed = mayReplaceClient(role);
  if (role.event === 'enter_server') {
    if (allowed) tell(member.showTurningIcon);
    else void requestShowReplaceClient(role);
  }
  if (role.event === 'upload_role') {
    if (!allowed && reached('switchRoleLevel_', role, role.role_level)) void requestShowReplaceClient(role);
    const left = `enterMinigame_${text(role.role_id)}`;
    if (stored(left) !== undefined) {
      // Forgotten before the report, so that one departure gives one enter_minigame however often
      // upload_role follows.
      forget(left);
      void getClick(role, 'enter_minigame');
    }
  }
  if (role.event === 'upload_task' && !allowed && reached('switchGameTask_', role, role.game_task)) {
    void requestShowReplaceClient(role);
  }
}

interface ActivityRequest extends RoleRecord, Handlers {
  /** 2 and 3 are the activities of the origin game. */
  act_type?: number;
  origin_type?: unknown;
}

export async function getActInfo(request: ActivityRequest): Promise<void> {
  const { activityPath, originActivityPath } = settings.maker;
  // Activities of the origin game use their own path and also send the type; any other act_type,
  // or none, takes the ordinary path.
  const ofOrigin = request.act_type === 2 || request.act_type === 3;
  const uid = memberId();
  const reply = await postSigned(
    member.endpoints.game_api + (ofOrigin ? originActivityPath : activityPath),
    withVerify({
      game_user_id: uid,
      plat_user_id: storedText('plat_user_id'),
      server_id: request.server_id ?? '',
      role_id: request.role_id ?? '',
      role_name: request.role_name ?? '',
      server_name: request.server_name ?? '',
      role_level: request.role_level ?? 0,
      zone_id: stored(`zone_id_${uid}`) ?? 0,
      ...(ofOrigin && { type: request.origin_type }),
    }),
  );
  tell(reply.ret === 1 ? request.success : request.fail, reply);
}
