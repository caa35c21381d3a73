/*
 * Lists the grades of the season table in reverse order, one row for each, with name, icon and
 * award items. Opening the view hands the rows to the list, and init of a row hides its old cells
 * and sets a counter. The update of that row then works the counter down, filling one cell per
 * frame.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { GradeRow } from '#features/arena/rows';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/** What the grades bring at the end of a season, the highest first. */
export class CrossArenaAwardsView extends ViewObject {
  list = ref(RowList);

  override start(): void {
    // Copied first, since reverse works in place and would turn round the shared table.
    const rows = [...sysData.sysArena.crossDanGradingRef].reverse();
    this.list.showRows(rows, CrossAreanGradeAwardItem, (item, row) => item.init(row));
  }
}

export class CrossAreanGradeAwardItem extends Component {
  grade = ref(Label);
  gradeIcon = ref(Sprite);
  awradSV = ref(ScrollView);
  cells = ref(Node);
  propItemPrefab = ref(Prefab);
  /** Cells that are still to be filled. */
  _frameLoadCount = 0;
  _config: Pick<GradeRow, 'name' | 'picture' | 'award'> | null = null;

  init(row: Pick<GradeRow, 'name' | 'picture' | 'award'>): void {
    this._config = row;
    this.grade.text = row.name;
    this.awradSV.scrollToLeft();
    void setSprite(this.gradeIcon, DRD.icon.gradeIcon + row.picture);
    // Cells of an earlier row stay as children and are used again. Hidden here, they do not show
    // old items while the new ones come in.
    for (const cell of this.cells.children) cell.active = false;
    this._frameLoadCount = row.award.length;
  }

  /** One in each frame, so that many rows open without a stop. */
  override update(): void {
    const { award = [] } = this._config ?? {};
    if (this._frameLoadCount <= 0) return;
    // Counts up while the counter goes down: with 3 awards the counter is 3, 2, 1 and the index 0,
    // 1, 2.
    const index = award.length - this._frameLoadCount;
    this._frameLoadCount--;
    const cell = this.cells.children[index] ?? instantiate(this.propItemPrefab);
    if (!cell.parent) this.cells.addChild(cell);
    cell.active = true;
    cell.getComponent(PropItem)!.setData(award[index]!);
  }
}
