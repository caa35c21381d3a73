import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';

/** What the area knows of the player, and the player of it; the home screen reads it from its first moment. */
export function requestAreaInfo(): Promise<boolean> {
  return new Promise(resolve =>
    gameApi.setApi.getAreaInfo(playerData.getPlayerId(), ({ code, data }) => {
      keep(code === MsgCode.OK ? data : {});
      resolve(code === MsgCode.OK);
    }),
  );
}

/** What the list of areas tells as well doesn't hang on the answer: functions open by the age of the area. */
function keep(area: ReplyOf<'area.areaHandler.enterArea'>): void {
  const { role, guild } = playerData;
  const { currentArea } = playerData;
  playerData.chatInfoFirst ??= area.chatInfo ?? null;
  if (role) {
    role.areaName = area.areaName ?? currentArea?.name ?? '';
    role.openDtMill = area.openDtMill ?? currentArea?.openDt ?? 0;
    role.mailTipNum = area.mailTipNum ?? 0;
    role.detailExtend = area.detailExtend ?? {};
  }
  if (guild) {
    const { guildId = 0, guildLevel: level = 0, guildName: name = '' } = area;
    Object.assign(guild.isguild, { guildId, level, name });
  }
}
