import type { ReplyOf } from '#messages/routes';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';

/** What the server keeps of the player in the abyss today. */
export type AbyssInfo = ReplyOf<'area.areaCopyHandler.bossCopyShowInfo'>;

declare module '#features/copies/rows' {
  interface CopyParams {
    /** For the first fight of a day. */
    FirstChallenge: readonly ItemPair[];
    /** For each fight, and once more for each time that the boss has fallen. */
    AbyssFight: readonly ItemPair[];
  }
}

/** Fights of a day. */
export const TRIES = 5;

export const triesLeft = (): number => TRIES - (playerData.copyData.copyAbyssData?.enterTimes ?? 0);

export const boxes = () => sysData.sysCopy.getRewardByOpenServer(getServerOpenDay());

export const hasReward = (pos: number): boolean =>
  playerData.copyData.copyAbyssData?.bosGets?.includes(pos) ?? false;

/** The damage of the day suffices for the box of that index. */
export function hasUp(index: number): boolean {
  const { totalDamage = 0 } = playerData.copyData.copyAbyssData ?? {};
  return totalDamage > 0 && totalDamage >= (boxes()[index]?.damage ?? Number.POSITIVE_INFINITY);
}

/** There is a fight left, or a box to be opened. */
export const isAbyssRed = (): boolean =>
  !!playerData.copyData.copyAbyssData &&
  (triesLeft() > 0 || boxes().some((_, i) => hasUp(i) && !hasReward(i + 1)));

/** Nothing without an answer. */
export async function getWorldBossInfo(): Promise<AbyssInfo | undefined> {
  const info = replyOf(await gameApi.copyApi.getWorldBossCopyInfo());
  if (info) playerData.copyData.copyAbyssData = info;
  return info;
}

type EndReply = ReplyOf<'area.areaCopyHandler.bossCopyFightEnd'>;

/** Counts as one fight, also when an answer was lost: it is told again only if the server has not heard of it. */
export async function reportDamage(damage: number): Promise<EndReply | undefined> {
  const before = playerData.copyData.copyAbyssData?.enterTimes ?? 0;
  const tell = async () => replyOf(await gameApi.copyApi.getWorldCopyFightEnd(damage));
  const reply = await tell();
  if (reply) return reply;
  const info = await getWorldBossInfo();
  return info && (info.enterTimes ?? 0) === before ? tell() : undefined;
}
