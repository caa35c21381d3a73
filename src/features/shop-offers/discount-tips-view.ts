import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { HomeGuide } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent, ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

const GIFT = 450_001;
const TITLE = 7031;

/** The title that comes with the gift is worn at once. */
async function wearTitle(): Promise<void> {
  const { bag, role } = playerData;
  const active = await new Promise<ResultOf<'connector.equipHandler.skinActive'>>(answer =>
    gameApi.boxApi.skinActive(TITLE, answer),
  );
  if (active.code !== MsgCode.OK) return;
  void bag.resultData(active.data.consumeItems);
  role.unlockSkin(SkinType.title, TITLE);
  const worn = { [SkinType.title]: TITLE };
  gameApi.boxApi.skinSortSet(worn, ({ code }) => {
    if (code === MsgCode.OK) role.setSkillType(worn);
  });
}

/** A gift that players have once. It is offered at each start until they take it. */
export class DiscountTipsView extends ViewObject {
  discountReward = ref(Node);

  override getViewName(): string {
    return 'discountTipsView';
  }

  init(): void {
    const rewards = sysData.sysShop.findByIdShopRef(GIFT)?.rewards ?? [];
    PropItem.showItems(
      this.discountReward,
      rewards.map(([itemId, amount]) => ({ itemId, amount })),
    );
    this.setEventCallback(event => {
      if (event !== ViewEvent.close) return;
      viewManage.scheduleOnce(
        () => viewManage.getViewByName('homeview')?.getComponent(HomeGuide)?.exGuide(),
        1,
      );
    });
  }

  onclickGetReward(): void {
    const row = sysData.sysShop.findByIdShopRef(GIFT);
    if (!row) return;
    playerData.shop.shopBuy(row, () => {
      if (this.valid) this.close();
      overallEventTarget.emit('HomeEnterUpdate');
      void wearTitle();
    });
  }
}
