import type { ActivityKinds } from '#state/activities';
import type { Dot } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

// The red points of features that are still to be written. Whoever writes one takes its lines from here into `dots` of
// the feature's own `index.ts`; nothing is added to this file.

function hasPark(): boolean | undefined {
  const { sysHome } = sysData;
  const { pratice, study, tfGameData, fishingData, minigameBirdData, minigameCardData } = playerData;
  return (
    sysHome?.checkManorCondition().red ||
    sysHome?.getMineRedPoint() ||
    sysHome?.getPrivilegeRedPoint() ||
    pratice?.getRed() ||
    study?.isRedTitle() ||
    study?.isTalentUpgradeFinishRed() ||
    tfGameData?.getRed() ||
    fishingData?.redPoint.rpAll ||
    minigameBirdData?.redAlways() ||
    minigameCardData?.redAlways()
  );
}

export const dots: Readonly<Record<number, Dot>> = {
  [Functions.HOME_PARK]: hasPark,
  [Functions.ARENA]: () => playerData.arenaData?.getRed?.(),
};

// Activities

function hasSignIn(): boolean | undefined {
  const data = playerData.actSigninData;
  if (!data) return undefined;
  const isMissingIn = (claimed: readonly number[]) =>
    Array.from({ length: data.days }, (_, i) => i + 1).some(day => !claimed.includes(day));
  return isMissingIn(data.rewards) || (!!data.buyFund && isMissingIn(data.fundRewards));
}

export const activities: ActivityKinds = {
  [ACTIVITY_MODE_TYPE.SIGNIN]: { isRed: hasSignIn },
};
