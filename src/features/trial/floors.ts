import { clearedLevel } from '#features/copies/copy-data';
import type { CopyLevelRow, CopyRow } from '#features/copies/rows';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';

const { CopyTypeTrial } = CopyType;

/** The id before that of the first stage. */
const BEFORE_FIRST = 10_000;

/** As "试炼3-7"; empty for a floor outside the chapters. */
export const floorName = ({ name }: CopyRow, { index }: CopyLevelRow): string =>
  index?.length === 2 ? `${name}${index.join('-')}` : '';

/** What the main line still asks for, or nothing. */
export function lockOf({ unlockingConditions2: stage = 0 }: CopyLevelRow): string {
  const isOpen = playerData.role.getTaskConditions(TaskConditionType.value_stagePass) >= stage;
  return isOpen ? '' : `主线通关第${stage - BEFORE_FIRST}关解锁`;
}

/** The reward of a chapter can be claimed. */
export function hasChapterReward(): boolean {
  const claimed = playerData.role._roleData.copyChapter?.[CopyTypeTrial] ?? 0;
  const rows = sysData.sysCopy.copyChapterRewarList.get(CopyTypeTrial) ?? [];
  return rows.some(({ index, level }) => index > claimed && level <= clearedLevel(CopyTypeTrial));
}
