/*
 * Fills a popup with a `StarDetailItem` for each star row. Each gets the skill's current star as
 * well and shows its lock text when that is below its own.
 */
import type { SkillStarRow } from '#battle/units/casts/f-skill-data';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { StarDetailItem } from './star-rows';

/** Stars of a skill, and which of them are still locked. */
export class SkillStarTipsView extends ViewObject {
  content = ref(Node);
  item_pref = ref(Prefab);

  initView(rows: readonly SkillStarRow[], star: number): void {
    showRows(this.content, this.item_pref, rows, StarDetailItem, (item, row) => item.setData(row, star));
  }
}
