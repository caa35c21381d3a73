/*
 * Shows the tickets left against the free ones of a day, with those waiting behind them, and opens
 * the view for using one when tapped. It keeps no numbers of its own but reads them from
 * `playerData.fishingData` after each of the events it listens to.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { setItemIcon } from '#ui/widgets/item-icon';
import { openTicketUse } from './fishing-over-time-view';

/** Tickets that are left, and those that wait to be used. */
export class FishingTicketCom extends Component {
  txtNum = ref(RichText);
  icon = ref(Sprite);
  txtPreUse = ref(Label);

  override start(): void {
    // The start of a cast is among them because a waiting ticket can be used up by it, which
    // changes the number in brackets.
    for (const event of ['FishingGetData', 'FishingGetAddTime', 'FishingGetStart', 'BagItemChange'] as const)
      overallEventTarget.on(event, this.updateInfo, this);
    setItemIcon(this.icon, ItemIdStatic.ItemFishingTimeItem);
    this.updateInfo();
  }

  updateInfo(): void {
    const { tickets, freeTicketMax, serverData } = playerData.fishingData;
    const { preUseFishCount = 0 } = serverData;
    this.txtNum.text = `<color=#8ad444>${tickets}</color> / ${freeTicketMax}`;
    this.txtPreUse.text = preUseFishCount > 0 ? `(待使用${preUseFishCount}张)` : '';
    this.txtPreUse.node.active = preUseFishCount > 0;
  }

  btnItemClick(): void {
    openTicketUse();
  }
}
