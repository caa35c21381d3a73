import type { RankEntry } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { ToplistType } from '#state/public-def/ranks';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';

const TRIAL_COPY = 102;

/** What a place says that nobody holds. */
export const VACANT = '虚位以待';

/** The player's own place, 0 for none; nothing as long as it isn't known. */
export function rankText(rank: number | undefined): string {
  if (rank === undefined) return '';
  return rank > 0 ? String(rank) : '未上榜';
}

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

/** How the values of a list are called. */
const labels: Partial<Record<ToplistType, string>> = {
  [ToplistType.stage]: '关卡：',
  [ToplistType.crossStage]: '关卡：',
  [ToplistType.arena]: '段位',
  [ToplistType.crossArena]: '段位',
  [ToplistType.copyTrial]: '试炼',
  [ToplistType.copyCompanion]: '关卡：',
  [ToplistType.copyMount]: '关卡：',
  [ToplistType.copyTeam]: '关卡：',
  [ToplistType.copySingle]: '关卡：',
  [ToplistType.tower]: '层数：',
  [ToplistType.guildWarBoss]: '伤害：',
  [ToplistType.activity_type_37_rank]: '伤害：',
};
const SCORE = '战力：';

export const labelOf = (type: ToplistType): string => labels[type] ?? SCORE;

/** An entry with the value that players know: stages of the main line go by their order, not by their ids. */
export function ranked(type: ToplistType, entry: RankEntry): RankEntry {
  if (type !== ToplistType.stage && type !== ToplistType.crossStage) return entry;
  return { ...entry, value: sysData.sysLevel?.getLevelSort(entry.value ?? 0) };
}
