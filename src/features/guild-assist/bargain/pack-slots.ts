import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { PropItem } from '#ui/widgets/prop-item';

/** What is in the pack of today; a place that the guild has not opened is locked. */
export function showPack(cells: readonly PropItem[]): void {
  const { select = [] } = playerData.guildAssist.assistHelpInfo ?? {};
  for (const [i, cell] of cells.entries()) {
    const row = sysData.sysGuild.getGuildAssistGoodsById(select[i] ?? 0);
    cell.setData(row?.reward ?? [0, 0], !!row);
    cell.setLockIcon(!row);
  }
}
