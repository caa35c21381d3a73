import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';

/** What the area knows of the player, and the player of it; the home screen reads it from its first moment. */
export async function requestAreaInfo(): Promise<boolean> {
  const { code, data } = await gameApi.setApi.getAreaInfo(playerData.getPlayerId());
  keep(code === MsgCode.OK ? data : {});
  if (code === MsgCode.OK) await playerData.guild?.enterArea(data);
  return code === MsgCode.OK;
}

/** What the list of areas tells as well doesn't hang on the answer: functions open by the age of the area. */
function keep(area: ReplyOf<'area.areaHandler.enterArea'>): void {
  const { role, currentArea } = playerData;
  playerData.chatInfoFirst ??= area.chatInfo ?? null;
  if (role) {
    role.areaName = area.areaName ?? currentArea?.name ?? '';
    role.openDtMill = area.openDtMill ?? currentArea?.openDt ?? 0;
    role.mailTipNum = area.mailTipNum ?? 0;
    role.detailExtend = area.detailExtend ?? {};
  }
}
