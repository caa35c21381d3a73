/*
 * Draws a chat card that invites to a rain of red packets and opens the activity on a tap. Joining
 * first makes sure that the activity's record is loaded, then that its current round is running;
 * if either fails, a tip says so and the button turns grey.
 */
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { CardPanel } from '#features/chat/cards/card-panel';
import { gameApi } from '#startup/game-api';
import type { CardOf } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { ChatMsgType } from '#state/public-def/chat';
import { setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** Calls to a rain of red packets. */
export class ChatRedPacketRainItem extends CardPanel<typeof ChatMsgType.HONGBAO_ACT> {
  joinBtn = ref(Button);
  #activityId = 0;

  draw({ data = {} }: CardOf<typeof ChatMsgType.HONGBAO_ACT>): void {
    this.init(data);
  }

  init({ activityId = 0 }: { activityId?: number }): void {
    this.#activityId = activityId;
    // A card can be drawn again for another message, so the grey of an earlier one is taken off.
    setNodeGray(this.joinBtn.node, false);
  }

  async onclickJoin(): Promise<void> {
    // The id is kept for the whole call, because init may change the field during the request.
    // Zero means that there is nothing to join.
    const activityId = this.#activityId;
    if (!activityId) return;
    const rain = playerData.actRedPacketRainData;
    if (!rain.getActRedPacketRainData(activityId)) {
      const record = await gameApi.activityApi.requestActivityData(activityId);
      if (!record) {
        this.#end(activityId, '活动已结束');
        return;
      }
      rain.setActRedPacketRainData(activityId, record);
    }
    if (!rain.checkCurrRoundIsGaming(activityId, rain.getRedPacketRainCurrRound(activityId))) {
      this.#end(activityId, '本轮红包雨已结束');
      return;
    }
    viewManage.shortLoad(DRD.viewObject.aggActivityContainerView, view => {
      view.show();
      view.init(activityId);
    });
  }

  #end(activityId: number, tip: string): void {
    viewManage.showTips(tip);
    // The answer may arrive when the card is gone or shows another activity, whose button must not
    // turn grey.
    if (this.valid && this.#activityId === activityId) setNodeGray(this.joinBtn.node, true);
  }
}
