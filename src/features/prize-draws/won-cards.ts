/*
 * Shows won items as cards that turn over. showWonCards loads the view, waits until it is shown
 * and only then hands title and rewards to init, which fills the list and starts the deal on the
 * same node.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { CardDeal } from '#ui/kit/card-deal';
import { PrizeCard } from '#ui/kit/prize-card';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';

export class WonCard extends Component {
  card = ref(PrizeCard);
}

/** Cards with what was won, which turn over one after the other. */
export class WonCards extends FullScreenView {
  title = ref(Label);
  list = ref(RowList);

  init(title: string, rewards: readonly ItemChange[]): void {
    this.title.text = title;
    this.list.showRows(rewards, WonCard, ({ card }, { itemId = 0, amount = 0 }) =>
      card.showItem(itemId, amount),
    );
    // Follows showRows so that the deal starts on the new rows. The list's node must carry a
    // CardDeal, and init returns without waiting for the turning.
    void this.list.getComponent(CardDeal)!.turn();
  }
}

/** It has been stored before. */
export function showWonCards(title: string, rewards: readonly ItemChange[]): void {
  viewManage.shortLoad('view/activity/won_cards', async view => {
    await view.show();
    view.init(title, rewards);
  });
}
