import type { ActivityKinds } from '#state/activities';
import type { Dot } from '#state/dots';
import { DRD } from '#state/drd';
import type { Feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';

// What is known already of features that are still to be written. Whoever writes one takes its lines from here into the
// feature's own `index.ts`; nothing is added to this file.

function hasPark(): boolean | undefined {
  return playerData.tfGameData?.getRed();
}

export const dots: Readonly<Record<number, Dot>> = {
  [Functions.HOME_PARK]: hasPark,
};

// Screens and entrances

export const opens: NonNullable<Feature['opens']> = {
  [Functions.TACTICAL_FAIRIES]: () =>
    ports.viewManage.loadBundle('tactical_fairies', DRD.viewObject.tfInfoMainView, view => view.show()),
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
