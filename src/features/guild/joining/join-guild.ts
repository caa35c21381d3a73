import type { GuildInfo } from '#messages/records/guild';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { viewManage } from '#ui/views/view-manage';

/** What players are told who can't join. */
export const refusals = {
  [ErrorCodes.guild_applied]: '已申请，等待对方同意',
  [ErrorCodes.guild_full]: '公会成员已满',
  [ErrorCodes.guild_is_dissolve]: '公会已解散',
};

/** Asks to be let in, unless he can't come yet, and gives the status of the answer; 0 without one. */
export async function joinGuild({ gid = 0, autoapplyLevel = 0 }: GuildInfo): Promise<number> {
  const { guild, role } = playerData;
  if (guild.getLevealTime()) return 0;
  if ((role._roleData.level ?? 1) < autoapplyLevel) {
    viewManage.showTips('等级未达标');
    return 0;
  }
  const { code, data } = await gameApi.guildApi.onJoinGuild(gid);
  if (code !== MsgCode.OK) {
    if (data) showErrorTips(data.errorCode, undefined, refusals);
    return 0;
  }
  const { status = 0, info } = data;
  if (status === GUILD_DEF_CONST.APPLY_AUTO && info) {
    playerData.guild.addOrCreateGuild(info);
    overallEventTarget.emit('TaskUpdate', {});
  }
  return status;
}
