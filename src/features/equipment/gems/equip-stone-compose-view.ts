/*
 * Shows the gems in the bag and sends one request to combine every kind that can be combined. A
 * click collects the ids and asks for confirmation before the request goes out. The answer is
 * handed to the bag first, and then the list and the button's red point are drawn anew from it, by
 * the same method that start and refresh use.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward, showRedPoint } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { confirmByTips } from '#ui/widgets/confirm';
import { GEMS_FOR_ONE } from './composing';
import { EquipStoneItem } from './equip-stone-item';

/** Row of the window-tips table: whether all that can be combined shall be. */
const COMPOSE = 30_022;

/** All gems in the bag, and one button that combines them. */
export class EquipStoneComposeView extends HalfFullScreenView {
  scroll = ref(ScrollView);
  row = ref(Prefab);
  empty = ref(Node);
  composeButton = ref(Node);
  #list: XScrollView | null = null;
  #compose = oneAtATime((ids: number[]) => this.#onRequestComposeStone(ids));

  override start(): void {
    this.#showGems();
  }

  override refresh(): void {
    this.#showGems();
  }

  #showGems(): void {
    const { bag, equipUpgrades } = playerData;
    const amount = (refId: number) => bag.getAmount(refId);
    // Highest level first, then the larger amount, then the part: a single gem of level 2 stands
    // above nine of level 1.
    const gems = bag
      .getAllEquipGemList()
      .sort((a, b) => b.lv - a.lv || amount(b.refId) - amount(a.refId) || a.type - b.type);
    this.empty.active = gems.length === 0;
    // The list is made once and kept, as this method runs again on each refresh and after
    // composing.
    this.#list ??= new XScrollView(this.scroll);
    this.#list.showRows(gems, this.row, EquipStoneItem, (cell, gem) => cell.initData(gem));
    showRedPoint(this.composeButton, equipUpgrades.getCanComposeStoneRed());
  }

  onClickCompose(): void {
    const { bag } = playerData;
    // The same two conditions as in getCanComposeStoneRed, so the red point and the click agree.
    // Three gems of a kind are enough, unless they already have the highest level of their type.
    const ids = bag
      .getAllEquipGemList()
      .filter(({ refId, type, lv }) => {
        const isEnough = bag.getAmount(refId) >= GEMS_FOR_ONE;
        return isEnough && lv < sysData.sysEquip.getGemMaxLvByType(type);
      })
      .map(({ refId }) => refId);
    if (ids.length === 0) this.viewManage.showTips('当前背包中没有可合成的宝石');
    else confirmByTips(COMPOSE, () => void this.#compose(ids));
  }

  async #onRequestComposeStone(idList: number[]): Promise<void> {
    // Only ids are sent; what was used up comes back in `consumeItems`.
    const { code, data } = await gameApi.requestOnce(GameRoute.connector_equipHandler_gemCompose, { idList });
    // On a failure the bag and the list stay as they are, and only the too-fast case shows a tip
    // here.
    if (code !== MsgCode.OK) {
      if (data?.errorCode === ErrorCodes.operate_too_fast) this.viewManage.showTips('操作太快，请稍后再试');
      return;
    }
    void playerData.bag.resultData(data.rewards);
    void playerData.bag.resultData(data.consumeItems);
    showCommonReward(data.rewards ?? []);
    tellRed(RedPointType.equip);
    // The view may have been closed while the request ran; the bag and the red points are updated
    // even then, but only a view that still exists is drawn.
    if (this.valid) this.#showGems();
  }
}
