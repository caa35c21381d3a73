/*
 * Decides whether a role may be offered another client, and opens that client when the player
 * agrees. The back end's answer is kept in the store under keys ending in the role id, so each
 * role has its own. Either the offer is open, or the answer leaves a level and a task that reached
 * compares with later. Opening hands over the user's login and can report the outcome as a click.
 */
import { host } from '#host/current';
import { settings } from '#settings';
import { postSigned } from './backend';
import { getClick } from './clicks';
import { member } from './member';
import { withVerify } from './public-record';
import { type Callback, fields, type RoleRecord, whole } from './records';
import { memberId, store, stored, storedRecord, storedText } from './store';
import { tell } from './tell';

/** Asks whether this role may be offered another client, and when to ask again. */
export async function requestShowReplaceClient(role: RoleRecord & { task?: unknown }): Promise<void> {
  const { server_zone_id, server_id, role_id, role_level, task } = role;
  const reply = await postSigned(
    `${member.endpoints.game_api}/game/sdk/miniGameOnlineSwitch`,
    withVerify({
      plat_user_id: storedText('plat_user_id'),
      game_user_id: memberId(),
      server_zone_id,
      server_id,
      role_id,
      role_level,
      task: task ?? 0,
    }),
  );
  // A refused or failed request changes nothing in the store.
  if (reply.ret !== 1) return;
  const content = fields(reply.content);
  // An open offer is stored and the game is told to show its icon; otherwise the thresholds for
  // asking again are stored.
  if (content.switch === 1) {
    store(`onlineSwitch_${role_id}`, 1);
    tell(member.showTurningIcon);
  } else {
    store(`switchRoleLevel_${role_id}`, content.level);
    store(`switchGameTask_${role_id}`, content.task);
  }
}

export function mayReplaceClient({ role_id }: RoleRecord): boolean {
  // The mere presence of the key counts, not its value.
  return stored(`onlineSwitch_${role_id}`) !== undefined;
}

/** Whether the role has come as far as the last refusal asked for. */
export function reached(threshold: 'switchRoleLevel_' | 'switchGameTask_', role: RoleRecord, value: unknown) {
  const needed = stored(threshold + role.role_id);
  // With no threshold stored the role counts as having reached it. With 30 stored, level 30 is
  // enough and 29 is not.
  return needed === undefined || whole(value) >= whole(needed);
}

/** Hands the player over to another mini program of the maker. */
export async function toWxClient(appId: string, callback: Callback, role?: RoleRecord): Promise<void> {
  const { game_id, company_id } = storedRecord('game_config');
  const userInfo = { game_id, company_id, user_id: memberId(), access_token: storedText('access_token') };
  // A host that cannot open programs gives undefined here, which is then treated like a failed
  // opening: ret 0 with an empty message.
  const answer = await host.programs?.open?.({ appId, path: 'pages/link/link', extraData: { userInfo } });
  if (answer?.ok) tell(callback, { ret: 1, content: answer.value, msg: '' });
  else tell(callback, { ret: 0, content: answer?.error, msg: answer?.error.errMsg ?? '' });
  // The click is reported in the background and only if a role was given; the callback has already
  // been told.
  if (role) {
    void getClick(role, answer?.ok ? 'wx_click_agree_replace_client' : 'wx_click_cancle_replace_client');
  }
}

export function replaceClient(role: RoleRecord, callback: Callback): void {
  void toWxClient(settings.maker.clientProgramId, callback, role);
}
