import type { HandbookRow } from '#features/tasks/handbook-rows';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';

/** What an entry gives at its level and, behind it, how much more at the next one. */
export function attributeText({ id, level, reward }: HandbookRow): string {
  const { sysCodex, sysEquip } = sysData;
  const next = sysCodex.getRewardById(sysCodex.getCodexData(id, level + 1)?.reward ?? 0)?.attr ?? [];
  const now = sysCodex.getRewardById(reward)?.attr ?? next;
  // All attributes of an entry grow by the same value.
  const [[attribute, value] = [0, 0]] = now;
  const text = `${now.map(([each]) => sysEquip.attrName(each)).join('、')}+${revealNum(attribute, value)}`;
  if (level === 0) return `激活后：${text}`;
  const more = (next[0]?.[1] ?? value) - value;
  return more > 0 ? `${text}<color=#659737> (+${revealNum(attribute, more)})</color>` : text;
}
