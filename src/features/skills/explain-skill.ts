import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { showItemInfo } from '#ui/widgets/item-info';

/** Shows what a skill does when it is new, by the item that stands for it. */
export function explainSkill(itemId: number): void {
  const ids = sysData.sysSkill.getSkillItem(itemId) ?? [];
  const row = sysData.sysSkill.findById(ids[0] ?? 0);
  if (!row) {
    showItemInfo({ itemId, amount: 1 });
    return;
  }
  viewManage.open(DRD.viewObject.skillDetails, view => view.init(row, ids, 1, 1));
}
