/*
 * Shows today's pack at once and, when yesterday's counts have arrived, lists the unlocked goods
 * by how many members wanted them.
 */
import { ref, refs } from '#engine/refs';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { PropTxtItem } from '#ui/widgets/prop-txt-item';
import { isUnlocked } from './guild-goods-page';
import { showPack } from './pack-slots';

/** What members wanted yesterday, and what is in today's pack by that. */
export class GuildAssistYesterdayView extends HalfFullScreenView {
  list_item = refs(PropItem);
  node_content = ref(RowList);

  override onEnable(): void {
    showPack(this.list_item);
    void playerData.guildAssist.requestGoodsYesterday().then(() => this.valid && this.#show());
  }

  #show(): void {
    const { yesterdayDetailDic: counts } = playerData.guildAssist;
    const countOf = (id: number) => counts[id] ?? 0;
    // The filter yields a new array, so sorting leaves the shared table in its order. Ties go by
    // the lower id: counts of 5, 5 and 2 for the goods 3, 1 and 2 give the order 1, 3, 2.
    const goods = sysData.sysGuild.guildAssistGoodsList
      .filter(isUnlocked)
      .sort((a, b) => countOf(b.id) - countOf(a.id) || a.id - b.id);
    showPack(this.list_item);
    this.node_content.showRows(goods, PropTxtItem, (cell, { id, reward: [itemId, amount] }) =>
      cell.setData(itemId, amount, countOf(id), '次'),
    );
  }
}
