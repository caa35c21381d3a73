/*
 * Sends one click event, with the role and the time, to the maker's data service as a signed
 * request. On request it adds how the mini game was launched, taken from the store, and after a
 * successful report it clears the launch queries kept there.
 */
import { host } from '#host/current';
import { postSigned } from './backend';
import { member } from './member';
import { getPubData } from './public-record';
import { type Fields, fields, type RoleRecord } from './records';
import { forget, memberId, stored, storedRecord } from './store';

/** Reports one step of the player; with the detail, also how the game was launched. */
export async function getClick(role: RoleRecord, event_tag: string, detail = 0): Promise<void> {
  const { role_id, role_name, role_level, server_id, server_name, extra_data } = role;
  const record = getPubData();
  const user_id = memberId();
  // launchDetail comes after the record so that its device replaces the plain one; it therefore
  // has to carry over the old device fields.
  const { error } = await postSigned(`${member.endpoints.data_api}/v2/appDevice/getClickData`, {
    ...record,
    ...(detail === 1 && launchDetail(fields(record.device))),
    role: { role_id, role_name, role_level, server_id, server_name },
    verify: {
      ...fields(record.verify),
      user_id,
      is_ad_user: stored(`is_pre_game_${user_id}`) ?? 0,
      click: [
        {
          click_time: Math.round(Date.now() / 1000),
          event_tag,
          role_level,
          ...(extra_data !== undefined && { extra_data }),
        },
      ],
    },
  });
  // After a failed report the queries stay stored, so a later one can still carry them.
  if (!error) forget('minigame_launch_query', 'minigame_show_query', 'before_deletion_params');
}

function launchDetail(device: Fields): Fields {
  const minigame_params = storedRecord('minigame_params');
  // An empty result adds nothing to the spread, and the plain device remains. This is the case
  // outside WeChat and when no launch parameters are stored.
  if (host.kind !== 'wechat' || Object.keys(minigame_params).length === 0) return {};
  const minigame = {
    minigame_launch_query: stored('minigame_launch_query') ?? '',
    minigame_show_query: stored('minigame_show_query') ?? '',
    before_deletion_params: stored('before_deletion_params') ?? '',
    minigame_params,
  };
  return { device: { ...device, extra: JSON.stringify({ minigame }) } };
}
