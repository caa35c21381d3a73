/*
 * Lists the rewards that lie beyond the player's cleared level in one copy. The list is filled
 * once, in start, from the fid that setData has left; a subclass changes only the default copy and
 * where the items of a row come from.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CopyType } from '#state/public-def/copies';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { RowList, showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { clearedLevel } from '../copy-data';
import type { ChapterRewardRow } from '../rows';

/** As many as are listed. */
const MOST = 20;

/** A level that brings more than usual. */
export class ChapterRewardRowItem extends Component {
  txt_title = ref(Label);
  layout_propitem = ref(Node);
  propPrefab = ref(Prefab);

  /**
   * The items are handed in rather than read from the row, as the tower takes them from elsewhere.
   */
  init({ level }: ChapterRewardRow, rewards: readonly ItemPair[]): void {
    this.txt_title.text = `通关第${level}层`;
    showRows(this.layout_propitem, this.propPrefab, rewards, PropItem, (cell, reward) =>
      cell.setData(reward),
    );
  }
}

/** The great rewards that wait further on in a copy. */
export class CopyChapterViewTips extends ViewObject {
  content = ref(RowList);
  fid: number = CopyType.CopyTypeTeam;

  /**
   * Has to run before start, since nothing is drawn again here.
   */
  setData(fid: number): void {
    this.fid = fid;
  }

  override start(): void {
    const cleared = clearedLevel(this.fid);
    const rows = sysData.sysCopy.copyChapterRewarList.get(this.fid) ?? [];
    // With 10 cleared, rows at 10, 20 and 30 leave 20 and 30. Cutting comes after filtering, so
    // that cleared rows do not use up places.
    const coming = rows.filter(({ level }) => level > cleared).slice(0, MOST);
    this.content.showRows(coming, ChapterRewardRowItem, (item, row) => item.init(row, this.rewardsOf(row)));
  }

  protected rewardsOf({ monsterAtk }: ChapterRewardRow): readonly ItemPair[] {
    return monsterAtk;
  }
}

/** The chapters of the tower. */
export class CopyPataViewTips extends CopyChapterViewTips {
  override fid: number = CopyType.CopyTypeTower;

  /** All that the floor itself brings. */
  protected override rewardsOf({ level }: ChapterRewardRow): readonly ItemPair[] {
    // The row gives only the level here. If that floor is not found, the entry keeps its title and
    // has no items.
    return sysData.sysCopy.getLevelRef(this.fid, level)?.award ?? [];
  }
}
