import type { SkillRow } from '#battle/units/f-skill-data';
import { resources } from '#engine/bundles';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { showItemInfo } from '#ui/widgets/item-info';

interface SkillDetails extends ViewObject {
  init(row: SkillRow, ids: readonly number[], level: number, star: number): void;
}

/** Shows what a skill does when it is new, by the item that stands for it. */
export function explainSkill(itemId: number): void {
  const ids = sysData.sysSkill.getSkillItem(itemId) ?? [];
  const row = sysData.sysSkill.findById(ids[0] ?? 0);
  if (!row || !resources.has('prefab', DRD.viewObject.skillDetails)) {
    showItemInfo({ itemId, amount: 1 });
    return;
  }
  viewManage.shortLoad(DRD.viewObject.skillDetails, (view: SkillDetails) => {
    view.init(row, ids, 1, 1);
    view.show();
  });
}
