import { playerData } from '#state/player-data';
import { __GuildPosType } from '#state/public-def/guild';

/** President or vice president. */
export const isOfficer = (): boolean => {
  const pos = playerData.guild.getSelfPos();
  return pos === __GuildPosType.hz || pos === __GuildPosType.fhz;
};

/** The own post may be told to a view before the guild knows of it. */
export function followPost(pos: number): void {
  if (playerData.guild.getSelfPos() !== pos) playerData.guild.setSelfPos(pos);
}
