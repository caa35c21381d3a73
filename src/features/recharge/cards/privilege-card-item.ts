/*
 * Draws one card and handles its two buttons. `init` stores the row and the record that the clock,
 * the buttons and `#nextLevel` work from, and derives one state that decides the leaf, the lucky
 * bag hint and the main button. That state is not kept: a click works it out again. After a
 * purchase or a claim nothing is redrawn here until the owner calls `init` with the new record.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showPrice } from '#features/shop/goods/price-tag';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { dropItems, setSprite, showRedPoint } from '#state/utils';
import { Leaf } from '#ui/kit/leaf';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import type { CardRow } from '../rows';
import { ActivityPowerCardItem } from './activity-power-card-item';
import { dailyRewards } from './card-rules';
import { buyCard, type CardRecord, cardState, cardTime, PrivilegeCardState } from './card-state';

const { NO_BUY, BUY, GET_REWARD, NO_REWRAD } = PrivilegeCardState;
/**
 * `NO_BUY` is left out, as the button then shows the price.
 */
const captions = { [BUY]: '领取', [GET_REWARD]: '已领取', [NO_REWRAD]: '生效中' };

/** A card with what it grants, and a button that buys it or takes its rewards of today. */
export class PrivilegeCardItem extends Component {
  leaf = ref(Leaf);
  cardIcon = ref(Sprite);
  descContent = ref(Node);
  descItem = ref(Prefab);
  /** Of each day. */
  dayRewards = ref(Node);
  dayNode = ref(Node);
  countDown = ref(Label);
  /** Lucky bags that lie ready. */
  luckGiftTips = ref(Label);
  buyBtnBg = ref(Node);
  buyBtnLb = ref(Label);
  diamondIcon = ref(Sprite);
  /** In place of the button while there is nothing to do. */
  activeTips = ref(Label);
  upgradeBtn = ref(Node);
  #row!: CardRow;
  #record: CardRecord;

  init({ config, cardVo }: { config: CardRow; cardVo: CardRecord }): void {
    this.#row = config;
    this.#record = cardVo;
    const state = cardState(config, cardVo);
    this.leaf.label.text = config.name;
    this.leaf.state = state === NO_BUY ? 'next' : state === BUY ? 'today' : 'last';
    // As wide as the others, so that it stays within the edges of the list.
    this.node.setScale(1);
    void setSprite(this.cardIcon, config.picture);
    showRows(this.descContent, this.descItem, config.desc, ActivityPowerCardItem, (line, text) =>
      line.setData(text),
    );
    const daily = dailyRewards(config);
    this.dayNode.active = daily.length > 0;
    PropItem.showItems(this.dayRewards, daily);
    this.#showTime();
    const bags = playerData.activityRechargeData.hasFudaiNum(config.id);
    this.luckGiftTips.node.active = bags > 0 && state === NO_BUY;
    this.luckGiftTips.text = `激活可领福袋：${bags}`;
    this.#showButton(state);
    this.upgradeBtn.active = state !== NO_BUY && this.#nextLevel !== undefined;
  }

  override onEnable(): void {
    // The remaining time changes without any event, so it is written again each second while the
    // item is enabled.
    this.schedule(this.#showTime, 1);
  }

  override onDisable(): void {
    this.unschedule(this.#showTime);
  }

  /**
   * An arrow field, so that `this` holds in the scheduler and `unschedule` gets the very function
   * that was scheduled. The row is tested because the clock may start before `init`.
   */
  #showTime = (): void => {
    if (this.#row) this.countDown.text = cardTime(this.#row, this.#record);
  };

  #showButton(state: PrivilegeCardState): void {
    const canAct = state === NO_BUY || state === BUY;
    this.buyBtnBg.active = canAct;
    this.activeTips.node.active = !canAct;
    // Off by default, so that a caption does not stand beside the diamond of an earlier price.
    this.diamondIcon.node.active = false;
    showRedPoint(this.buyBtnBg, state === BUY);
    // `BUY` writes its caption on the button. `GET_REWARD` and `NO_REWRAD` make `canAct` false, so
    // theirs goes to the tips that replace it.
    if (state === NO_BUY)
      showPrice({ canMoney: 1, amount: this.#row.price, itemId: 0 }, this.buyBtnLb, this.diamondIcon);
    else (canAct ? this.buyBtnLb : this.activeTips).text = captions[state];
  }

  /** The one after this, unless the player has it already. */
  get #nextLevel(): CardRow | undefined {
    const { type, lv } = this.#row;
    const next = sysData.sysActRechargeGift.powerCardConfTypeDic[type]?.find(row => row.lv === lv + 1);
    return next && playerData.activityRechargeData.getCardVoById(next.id).effect !== 1 ? next : undefined;
  }

  onclickBuy(): void {
    if (cardState(this.#row, this.#record) === NO_BUY) buyCard(this.#row);
    else {
      playerData.activityRechargeData.requestCardDayReward(this.#row.id, ({ data }) => {
        // The answer may come after the item is gone, and then there is no button to drop the
        // rewards from.
        if (this.valid) dropItems(data?.reward, this.buyBtnBg, true);
      });
    }
  }

  onclickUpgrade(): void {
    // Looked up again at the click, since the next level may have come into force after the button
    // was drawn.
    const next = this.#nextLevel;
    if (next) playerData.activityRechargeData.openCardView(undefined, next);
  }
}
