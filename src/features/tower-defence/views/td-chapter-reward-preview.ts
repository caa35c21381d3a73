/*
 * Lists the chapters from the one the player has reached onwards, with the rewards of each. The
 * view picks the chapters and gives them to a scrolling list, and the list's rows look up their
 * own awards and show them.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import type { TDChapterRow } from '../rows';
import { showRewards } from './show-rewards';

/** What the chapters bring that the player has yet to pass. */
export class TDChapterRewardPreview extends ViewObject {
  scroll = ref(ScrollView);
  row = ref(Prefab);
  #list: XScrollView | null = null;

  init(): void {
    const reached = playerData.role._roleData.copyLevel?.[FbId.towerDefend] ?? 0;
    // The reached chapter itself is kept: with 4 noted, chapters 4, 5 and so on show. Without a
    // note the bound is 0.
    const chapters = sysData.sysTowerDefend.tdChapterConfig.filter(({ id }) => id >= reached);
    this.#list ??= new XScrollView(this.scroll);
    this.#list.showRows(chapters, this.row, TDChapterRewardItem, (row, chapter) => row.init(chapter));
  }

  /**
   * The list is made by init, so there is none if the view goes before that.
   */
  override onDestroy(): void {
    this.#list?.destroy();
  }
}

export class TDChapterRewardItem extends Component {
  title = ref(Label);
  items = ref(Node);
  propItem = ref(Prefab);

  init({ id, levelAward }: TDChapterRow): void {
    this.title.text = `第${id}关`;
    // The awards of the chapter's waves are joined into one row of items; the wave numbers are
    // dropped.
    const awards = levelAward.flatMap(([, group]) => sysData.sysTowerDefend.awardOf(group));
    showRewards(this.items, this.propItem, awards);
  }
}
