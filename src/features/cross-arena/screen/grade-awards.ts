import { Component } from '#engine/component';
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
    const rows = [...sysData.sysArena.crossDanGradingRef].reverse();
    this.list.showRows(rows, CrossAreanGradeAwardItem, (item, row) => item.init(row));
  }
}

export class CrossAreanGradeAwardItem extends Component {
  grade = ref(Label);
  gradeIcon = ref(Sprite);
  awradSV = ref(ScrollView);
  propItemPrefab = ref(Prefab);
  /** Cells that are still to be filled. */
  _frameLoadCount = 0;
  _config: Pick<GradeRow, 'name' | 'picture' | 'award'> | null = null;

  init(row: Pick<GradeRow, 'name' | 'picture' | 'award'>): void {
    this._config = row;
    this.grade.text = row.name;
    void setSprite(this.gradeIcon, DRD.icon.gradeIcon + row.picture);
    for (const cell of this.awradSV.content.children) cell.active = false;
    this._frameLoadCount = row.award.length;
  }

  /** One in each frame, so that many rows open without a stop. */
  override update(): void {
    const { award = [] } = this._config ?? {};
    if (this._frameLoadCount <= 0) return;
    const index = award.length - this._frameLoadCount;
    this._frameLoadCount--;
    const { content } = this.awradSV;
    const cell = content.children[index] ?? instantiate(this.propItemPrefab);
    if (!cell.parent) content.addChild(cell);
    cell.active = true;
    const [itemId, amount] = award[index]!;
    cell.getComponent(PropItem)!.setData({ itemId, amount });
  }
}
