/*
 * Points to the nearest reward beyond the cleared level and counts the levels up to it. It is
 * drawn at the start and again after each CopyEndEvent, and hides itself when no such reward is
 * left. Subclasses set the copy, the list to open and which rows count.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { overallEventTarget } from '#state/overall-event-target';
import { CopyType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { clearedLevel } from '../copy-data';
import type { ChapterRewardRow } from '../rows';
import type { CopyChapterViewTips } from './copy-chapter-view-tips';

/** The next great reward on the way through a copy, and how far it is. A tap shows those after it. */
export class PataLayerTips extends Component {
  propItem = ref(PropItem);
  richText = ref(RichText);
  /** The copy. */
  fid: number = CopyType.CopyTypeTower;
  /** The list that a tap opens. */
  protected readonly list: string = 'view/home/copy/copy_pata/copy_pata_chapterrewards';

  /**
   * The event is sent after the new cleared level has been stored, so flush already reads that
   * one.
   */
  override start(): void {
    overallEventTarget.on('CopyEndEvent', this.flush, this);
    this.flush();
  }

  protected isShown(_row: ChapterRewardRow): boolean {
    return true;
  }

  /**
   * The index is that of the full list, rows not shown included, so flush can use it there
   * directly. With 4 cleared and the first row at level 10 the result is [0, 6].
   */
  findNearIndex(): [index: number, levelsLeft: number] | undefined {
    const cleared = clearedLevel(this.fid);
    const rows = sysData.sysCopy.copyChapterRewarList.get(this.fid) ?? [];
    const index = rows.findIndex(row => row.level > cleared && this.isShown(row));
    return index < 0 ? undefined : [index, rows[index]!.level - cleared];
  }

  flush = (): void => {
    const [index, left] = this.findNearIndex() ?? [];
    // Compared with undefined, because index 0 is a valid row.
    const row = index === undefined ? undefined : sysData.sysCopy.copyChapterRewarList.get(this.fid)?.[index];
    this.node.active = !!row;
    const reward = row?.monsterAtk[0];
    if (!reward) return;
    this.propItem.setData(reward);
    this.richText.text = `还差<color=#FFFF7C>${left}</color>层`;
  };

  /**
   * Passes the copy on, so that the opened list is about the same one as this hint.
   */
  onclick(): void {
    viewManage.open(this.list, (view: CopyChapterViewTips) => view.setData(this.fid));
  }
}

/** The same for copies that point out only some of their rewards. */
export class CopyChapterLayerTips extends PataLayerTips {
  override fid: number = CopyType.CopyTypeTeam;
  protected override readonly list = 'view/home/copy/copy_chapter_rewards';

  /**
   * This concerns only the hint: the list that a tap opens also has the rows left out here.
   */
  protected override isShown({ isShow }: ChapterRewardRow): boolean {
    return isShow === 1;
  }
}
