import type { ManorBuild, ManorCell, ManorInfo, ManorThief } from '#messages/records/manor';
import { playerData } from '#state/player-data';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** Of a plot. A harvest is only shown by the client. */
export const GroundState = { none: 0, ready: 1, growing: 2, mature: 3, stealing: 4, reaping: 5 } as const;
export type GroundState = (typeof GroundState)[keyof typeof GroundState];

/** The house that has sails. */
export const MILL = 3;

export const hasManorCard = (): boolean =>
  playerData.activityRechargeData.hasCard(PRIVILEGE_CARD_ID.MANOR_CARD);

export const cellOf = (manor: ManorInfo | undefined, plot: number): ManorCell | undefined =>
  manor?.cell?.find(({ id }) => id === plot);

export const getBuildData = (manor: ManorInfo | undefined, id: number): ManorBuild | undefined =>
  manor?.builds?.find(each => each.id === id);

export function getState(cell: ManorCell | undefined): GroundState {
  const { type = 0, time = 0, reapuid = 0, reapendtime = 0 } = cell ?? {};
  const now = getSecond();
  if (type <= 0) return GroundState.ready;
  if (time > now) return GroundState.growing;
  return reapuid > 0 && reapendtime > now ? GroundState.stealing : GroundState.mature;
}

/** Who is at work there. What he takes nobody knows until he is away. */
export function thiefAt({ reapuid, reapendtime, roleType, skins, type }: ManorCell): ManorThief {
  return { id: reapuid, endtime: reapendtime, roleType, headF: playerData.getHeadF(skins), type };
}

/** What the owner's card adds there. */
function cardValue(manor: ManorInfo | undefined, isVisitor: boolean, effect: PRIVILEGE_EFFECT): number {
  const hasCard = isVisitor ? manor?.hasprivilege === 1 : hasManorCard();
  return hasCard ? playerData.activityRechargeData.getEffectValue(effect) : 0;
}

/** How many plots lie open. */
export const openPlots = (manor: ManorInfo | undefined, isVisitor = false): number =>
  sysData.sysHome.plotsAt(manor?.lv ?? 1, cardValue(manor, isVisitor, PRIVILEGE_EFFECT.MANOR_CELL_MAX));

const buildLevels = (manor: ManorInfo | undefined): number[] =>
  [1, 2, 3].map(id => getBuildData(manor, id)?.lv ?? 1);

/** Seconds in which a kind of crop ripens there. */
export const growthTimeIn = (manor: ManorInfo | undefined, type: number, isVisitor = false): number =>
  sysData.sysHome.growthTime(
    type,
    buildLevels(manor),
    cardValue(manor, isVisitor, PRIVILEGE_EFFECT.MANOR_TIME_RATE),
  );

/** What the player reaps of it. */
export const harvestIn = (manor: ManorInfo | undefined, type: number): number =>
  sysData.sysHome.harvestOf(type, buildLevels(manor), cardValue(manor, false, PRIVILEGE_EFFECT.MANOR_RATE));
