/*
 * Lets the player fill the places of a gift from groups of rewards and sends the result to the
 * shop or to an activity. Choices map a place to the index of a reward in its group. Clicks change
 * only the view's own copy and redraw everything from it. Confirming freezes that copy as text;
 * once it is accepted, #keep writes the text to the player data, calls the opener back and closes
 * the view.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { decoded, setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ChoiceCell } from '#ui/widgets/choice-cell';
import { PropItem } from '#ui/widgets/prop-item';
import type { SelectGiftRewardRow } from '../rows';
import type { Choices } from '../shop-data';
import { askForGift } from './ask-for-gift';

/**
 * The opt with which askForGift passes on a choice.
 */
const CHOOSE = 2;

/** A place of the gift, and what the player wants to have there. */
export class SelectSlot extends Component {
  prop_item = ref(PropItem);
  /** A plus sign, while nothing has been chosen. */
  add = ref(Node);
  /** The place whose rewards are on the list. */
  select = ref(Node);

  /**
   * Without a reward the default is an empty list, so itemId is undefined and the place shows its
   * plus sign.
   */
  show([itemId, amount]: readonly number[] = []): void {
    this.add.active = !itemId;
    if (itemId) this.prop_item.setData({ itemId, amount: amount ?? 0 });
    else this.#showEmpty();
  }

  #showEmpty(): void {
    const { bg, icon1, num, ani, got, icon_sui } = this.prop_item;
    // The cell may have shown a reward that was given back since, so all its parts are switched
    // off and only a plain plate remains.
    for (const part of [icon1.node, num.node, ani, got, icon_sui]) part.active = false;
    const plate = sysData.sysEquip.fingColorId(1)?.bottom;
    if (plate) void setSprite(bg, DRD.icon.equipQuality + plate);
  }
}

/** Lets the player compose a gift: one reward out of a group for each of its places. */
export class ShopSelectProps extends HalfFullScreenView {
  selectedParentNode = ref(RowList);
  propParentNode = ref(RowList);
  itemTitle = ref(Label);
  descTxt = ref(Label);
  /** Until a place is chosen. */
  hint = ref(Node);
  /** As chosen so far; kept only when it is confirmed. */
  selectedList: Choices = {};
  /** The place that is being filled, -1 for none. */
  curr_idx = -1;
  _shopId = 0;
  _group = 0;
  _modelId = 0;
  _actId = 0;
  _returnFunc: (() => void) | null = null;
  /** As last sent; its answer may have been lost. */
  #sent = '';

  /** `modelId` and `actId` are those of the activity that sells the gift; gifts of the shop have none. */
  init(shopId: number, returnFunc: (() => void) | null = null, group = 0, modelId = 0, actId = 0): void {
    this._shopId = shopId;
    this._returnFunc = returnFunc;
    this._group = group;
    this._modelId = modelId;
    this._actId = actId;
    // A copy, so that leaving without confirming does not change the player data. Where nothing
    // was chosen before, spreading undefined gives an empty object.
    this.selectedList = { ...playerData.shop.select_reward_id[shopId] };
    this.curr_idx = -1;
    this.#draw();
  }

  switch(slot: number): void {
    // A click on the place already open changes nothing, so the redraw is spared.
    if (slot === this.curr_idx) return;
    this.curr_idx = slot;
    this.#draw();
  }

  /** Chosen again, a reward is given back. */
  onSelectItem(reward: number): void {
    const { curr_idx: slot, selectedList } = this;
    // Deleting the key keeps open places out of the text that is sent. Index 0 is a real choice
    // and must not be taken for an empty place.
    if (selectedList[slot] === reward) delete selectedList[slot];
    else selectedList[slot] = reward;
    this.#draw();
  }

  override refresh(): void {
    const kept = playerData.shop.select_reward_id[this._shopId];
    // If the player data already equal what was sent, the choice did arrive and is finished here.
    // Comparing texts works because whole-number keys are written in ascending order, whichever
    // place was filled first. Before the first confirmation #sent is empty and matches no JSON
    // text.
    if (kept && JSON.stringify(kept) === this.#sent) this.#keep();
  }

  async onConfirmBtnClickCB(): Promise<void> {
    // Taken before the request goes out, since selectedList can change while the answer is
    // awaited.
    this.#sent = JSON.stringify(this.selectedList);
    if (this._modelId === ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT) await this.#sendToActivity();
    else await this.sendShopMsg();
  }

  async sendShopMsg(): Promise<void> {
    const { _shopId: id } = this;
    const body = { id, selectRewards: this.#sent };
    // Without a reply nothing is stored and the view stays open with its choices; #sent remains
    // for refresh to compare.
    if (!(await gameApi.askOnce(GameRoute.connector_shopHandler_selectReward, body))) return;
    this.#keep();
    // Follows #keep, so that lists redrawing on this event find the new choice in the player data.
    overallEventTarget.emit('ShopSelectRewardRefresh', id);
  }

  async #sendToActivity(): Promise<void> {
    const { _actId, _shopId } = this;
    const record = await askForGift(_actId, CHOOSE, _shopId, this.#sent);
    // Unlike a gift of the shop, a failed request here closes the view and tells the player.
    if (record) {
      this.#keep();
      return;
    }
    if (this.valid) this.close();
    viewManage.showTips('选择失败');
  }

  #keep(): void {
    // The player may have gone on choosing meanwhile.
    playerData.shop.select_reward_id[this._shopId] = decoded<Choices>(this.#sent, {});
    // Called after the choice is stored, because the opener redraws its pack from the player data.
    this._returnFunc?.();
    if (this.valid) this.close();
  }

  /**
   * Activities and the shop keep separate tables of gifts; for an activity the group is needed
   * besides the id.
   */
  findSelectGiftRefById(): { selectReward: readonly number[] } | undefined {
    return this.#isOfActivity
      ? sysData.sysActGeneric.findSelectGiftRefById(this._shopId, this._group)
      : sysData.sysShop.findSelectGiftRefById(this._shopId);
  }

  findSelectGiftRewardRefById(group: number): Pick<SelectGiftRewardRow, 'reward'> | undefined {
    return this.#isOfActivity
      ? sysData.sysActGeneric.findSelectGiftRewardRefById(group)
      : sysData.sysShop.findSelectGiftRewardRefById(group);
  }

  get #isOfActivity(): boolean {
    return this._modelId === ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT;
  }

  #draw(): void {
    const { curr_idx: current, selectedList } = this;
    const groups = this.findSelectGiftRefById()?.selectReward ?? [];
    // Place -1 has no group and is looked up as 0; if no row is found, the list of rewards stays
    // empty.
    const rewardsOf = (slot: number) => this.findSelectGiftRewardRefById(groups[slot] ?? 0)?.reward ?? [];
    this.selectedParentNode.showRows(groups, SelectSlot, (cell, _, slot) => {
      // An open place asks for index -1, which no array has, and so yields undefined. With choices
      // {0: 2} the first place shows the third reward of its group and the second place a plus
      // sign.
      cell.show(rewardsOf(slot)[selectedList[slot] ?? -1]);
      cell.select.active = slot === current;
      cell.prop_item.setClickHandler(() => this.switch(slot));
    });
    this.propParentNode.showRows(rewardsOf(current), ChoiceCell, (cell, reward, i) =>
      cell.init(reward, selectedList[current] === i, () => this.onSelectItem(i)),
    );
    this.hint.active = current < 0;
    // The text below describes the reward chosen for the current place; while there is none, the
    // empty list leaves both labels blank.
    const [itemId, amount] = rewardsOf(current)[selectedList[current] ?? -1] ?? [];
    const item = itemId === undefined ? undefined : sysData.sysItem.getItemCfg(itemId);
    this.itemTitle.text = item ? `${item.name}*${amount}` : '';
    this.descTxt.text = item?.manual ?? '';
  }
}

/**
 * In this view done is called only from #keep, so it does not run for a choice that was never
 * confirmed.
 */
export function openSelectProps(shopId: number, done: () => void): void {
  viewManage.open('view/shop/select_props', view => view.init(shopId, done));
}
