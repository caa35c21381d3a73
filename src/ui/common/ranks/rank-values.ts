import type { RankEntry } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';

const TRIAL_COPY = 102;

/** What a place says that nobody holds. */
export const VACANT = '虚位以待';

/** The arena grade that a player has reached, with its picture. */
export function gradeOf({ valueStr }: RankEntry): { name: string; picture: string } | undefined {
  return playerData.arenaData?.getGradeRef(Number.parseInt(valueStr ?? '', 10));
}

function trialStageOf({ value = 0 }: RankEntry): string {
  const levels = sysData.sysCopy?.getCopyRefById(TRIAL_COPY)?.copyLevelRefs;
  return `关卡：${levels?.[value - 1]?.index?.join('-') ?? ''}`;
}

/** The value of a ranking in the way that its label asks for. */
export function valueTextOf(entry: RankEntry, label: string): string {
  if (label.includes('段位')) return gradeOf(entry)?.name ?? '';
  if (label.includes('试炼')) return trialStageOf(entry);
  return label + changeNumToK(entry.value ?? 0, 1);
}
