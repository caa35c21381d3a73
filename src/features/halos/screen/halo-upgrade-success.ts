/*
 * Shows what a risen level has brought, with the old stage, the new one and the attributes of
 * both. `initView` takes the level before the step and looks up that row and the following one.
 * When only one of them exists, the arrow and the second stage stay empty.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showGains } from '#features/equipment/stats/attr-items';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { stageText } from './halo-upgrade-view';

/** The step from a level to the next one. */
export class HaloUpgradeSuccess extends ViewObject {
  cur_stage = ref(Label);
  next_stage = ref(Label);
  arrow = ref(Node);
  item_list = ref(RowList);

  initView(level: number): void {
    const { sysHalo } = sysData;
    const next = sysHalo.getNormalInfoByLv(level + 1);
    // There is none before the first level: then only that one shows.
    const before = sysHalo.getNormalInfoByLv(level) ?? next;
    // Neither row exists, so there is nothing to show.
    if (!before) return;
    // From level 0 both names hold the row of level 1; leaving `after` out keeps it from being
    // compared with itself.
    const after = before === next ? undefined : next;
    this.cur_stage.text = stageText(before);
    this.next_stage.text = after ? stageText(after) : '';
    this.arrow.active = after !== undefined;
    // The bonus joins the old values only if it has grown with this step.
    const hasBonus = after && after.characteristic[1] > before.characteristic[1];
    showGains(
      this.item_list,
      hasBonus ? [...before.magicList, before.characteristic] : before.magicList,
      after ? [...after.magicList, after.characteristic] : [],
    );
  }
}
