import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

/** All that the server knows of the player's fishing; nothing as long as he may not fish. */
export async function fetchFishing(): Promise<void> {
  if (!sysData.sysFuncOpen.IsOpenFunction(Functions.FISHING)) return;
  const { fishingData, teamData } = playerData;
  await teamData.reqSelfTeam(CommonTeamType.CrossFishPlay, fishingData.serverId);
  await fishingData.reqFishingData();
  await fishingData.reqTeamFishing();
  await fishingData.reqFishingEvent();
  await fishingData.reqFishingCollection();
  fishingData.isLoaded = true;
}

/** After the login, and when fishing opens to the player. */
export async function beginFishing(): Promise<void> {
  playerData.fishingData.initLocalSave();
  await fetchFishing();
}
