import { DAY } from '#startup/game-calendar';
import type { ActivityKinds } from '#state/activities';
import type { Dot } from '#state/dots';
import { DRD } from '#state/drd';
import type { Feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeZero } from '#state/utils/server-time';

// What is known already of features that are still to be written. Whoever writes one takes its lines from here into the
// feature's own `index.ts`; nothing is added to this file.

function hasPark(): boolean | undefined {
  const { tfGameData, fishingData, minigameBirdData, minigameCardData } = playerData;
  return (
    tfGameData?.getRed() ||
    fishingData?.redPoint.rpAll ||
    minigameBirdData?.redAlways() ||
    minigameCardData?.redAlways()
  );
}

export const dots: Readonly<Record<number, Dot>> = {
  [Functions.HOME_PARK]: hasPark,
};

// Screens and entrances

export const opens: NonNullable<Feature['opens']> = {
  [Functions.SIGN_IN]: 'activitySignin',
  [Functions.TACTICAL_FAIRIES]: () =>
    ports.viewManage.loadBundle('tactical_fairies', DRD.viewObject.tfInfoMainView, view => view.show()),
};

export const entrances: NonNullable<Feature['entrances']> = {
  [Functions.SIGN_IN]: { isShown: () => [0, 1, 2, 3, 4, 5, 6].some(day => playerData.sevenSign[day] !== 2) },
  [Functions.FISHING_PREVIEW]: {
    isShown() {
      const days = sysData.sysFishing?.fishParameter.previewCloseTime ?? 0;
      return getSecond() < getTimeZero(playerData.role?.openDtMill ?? 0) + DAY * (days - 1);
    },
  },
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
