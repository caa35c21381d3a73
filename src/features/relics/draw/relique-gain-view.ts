/*
 * Shows what a draw has brought and offers the next one. A button runs through #draw, which lets
 * one request run at a time, hands the result to presentDraw and holds the buttons back while the
 * effect plays. The result comes back to this view through updateInfo, which deals out the cards
 * and calls #refresh for costs, points and red points. A change in the bag also schedules
 * #refresh, so that the buttons follow purchases. The field isDrawing guards the whole round.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { ItemChange } from '#messages/records/item-change';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite, showRedPoint } from '#state/utils';
import { CardDeal } from '#ui/kit/card-deal';
import { amountColour, Price } from '#ui/kit/price';
import { PrizeCard } from '#ui/kit/prize-card';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { showItemInfo } from '#ui/widgets/item-info';
import { loadReliqueEffect } from '../relique-effect';
import { DrawKind } from '../rows';
import { showRelic } from '../show-relic';
import {
  type Drawn,
  missingTickets,
  onBuyRelique,
  onRequestScoreRelique,
  presentDraw,
  ResultKind,
  requestGetRelique,
  showDrawCosts,
  skipsEffect,
  switchSkip,
  watchAd,
} from './draw';

/**
 * The highest quality in the relic tables; its cards get an extra effect.
 */
const TOP_QUALITY = 8;

/** Something that a draw has brought. */
export class ReliqueGainItem extends Component {
  card = ref(PrizeCard);
  /** Behind precious relics. */
  relique_effect = ref(Node);
  max_effect = ref(Node);
  /**
   * Kept for onClickTips, which has no other way to know the item.
   */
  itemId = 0;

  setData(_index: number, { itemId = 0, amount = 0 }: ItemChange): void {
    const { sysItem, sysRelique } = sysData;
    const item = sysItem.getItemCfg(itemId);
    // Rewards may be relics or ordinary items. A relic's own name, quality and icon win over those
    // of its item.
    const relic = sysRelique.getReliqueCfg(sysRelique.getReliqueIdByItem(itemId));
    const quality = relic?.quality ?? item?.quality ?? 0;
    this.itemId = itemId;
    this.card.label.text = relic?.name ?? item?.name ?? '';
    this.card.count.text = `X${amount}`;
    this.card.quality = quality;
    this.card.setMark('');
    // The two kinds of icon lie under different paths, so the prefix must follow the same choice
    // as the icon.
    const picture = relic ? DRD.icon.relique + relic.icon : DRD.icon.itemPath + (item?.icon ?? '');
    void setSprite(this.card.icon, picture);
    this.max_effect.active = !!relic && quality === TOP_QUALITY;
    // Called for ordinary items too, with quality 0, so the effect is decided anew whenever the
    // card is filled.
    void loadReliqueEffect(this.relique_effect, relic ? quality : 0);
  }

  onClickTips(): void {
    const { sysRelique } = sysData;
    // Relics open their own view; anything without a relic id gets the general item information.
    const relic = sysRelique.getReliqueIdByItem(this.itemId);
    if (relic) showRelic(sysRelique.getReliqueTypeByItemId(this.itemId), relic);
    else showItemInfo({ itemId: this.itemId, amount: 0 });
  }
}

/** Cards in the upper line. */
const UPPER = 3;

/** Seconds before the next draw: after the effect, and for a precious relic. */
const Pause = { effect: 1.8, valued: 1 } as const;

/** What the last draw has brought, and ways to draw again. */
export class ReliqueGainView extends ViewObject {
  /** For a single reward; several fill the upper line with three of them, and the lower one. */
  layout_one = ref(Node);
  layout_up = ref(Node);
  layout_down = ref(Node);
  item_pref = ref(Prefab);
  deal = ref(CardDeal);
  score = ref(Label);
  btn_layout = ref(Node);
  btn_ads = ref(Node);
  cost1 = ref(Label);
  btn_find = ref(Price);
  btn_find_more = ref(Price);
  btn_score = ref(Node);
  score_cost = ref(Label);
  img_check = ref(Toggle);
  /** For who lacks tickets. */
  btn_buy = ref(Node);
  /**
   * Decides between the draw buttons and the score button in #refresh.
   */
  kind: ResultKind = ResultKind.draw;
  /**
   * True from the request until the pause after it is over.
   */
  isDrawing = false;

  override isInstance(): boolean {
    return true;
  }

  /**
   * onRequestScoreRelique in draw.ts finds this view by the same text, so the two must be changed
   * together.
   */
  override getViewName(): string {
    return 'ReliqueGainView';
  }

  override onLoad(): void {
    // Scheduled instead of run inside the event.
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.#refresh), this);
  }

  updateInfo(rewards: readonly ItemChange[], kind: ResultKind = ResultKind.draw, gained = 0): void {
    this.kind = kind;
    if (rewards.length === 0) return;
    const isOne = rewards.length === 1;
    // All three lines are filled on each call, unused ones with an empty list, which hides what
    // the last draw left there. Five rewards give three cards above and two below.
    this.#fill(this.layout_one, isOne ? rewards : []);
    this.#fill(this.layout_up, isOne ? [] : rewards.slice(0, UPPER));
    this.#fill(this.layout_down, isOne ? [] : rewards.slice(UPPER));
    // Who skips the effect gets the cards without the turning as well.
    if (!skipsEffect()) void this.deal.turn();
    this.score.text = `召唤积分+${gained}`;
    this.score.node.active = gained > 0;
    this.#refresh();
  }

  #fill(line: Node, rewards: readonly ItemChange[]): void {
    line.active = rewards.length > 0;
    showRows(line, this.item_pref, rewards, ReliqueGainItem, (item, reward, i) => item.setData(i, reward));
  }

  /**
   * An arrow function, because scheduleOnce receives it as a bare callback and it still needs
   * this.
   */
  #refresh = (): void => {
    const { reliqueData } = playerData;
    const { drawAd, expend } = sysData.sysRelique.reliqueCfgRef;
    this.btn_layout.active = this.kind === ResultKind.draw;
    this.btn_score.active = this.kind === ResultKind.score;
    // Appears when the tickets do not suffice for a draw of five, even if they would for a single
    // one.
    this.btn_buy.active = this.kind === ResultKind.draw && missingTickets()[1] > 0;
    this.img_check.checked = skipsEffect();
    this.cost1.text = `${reliqueData.adsLeft}/${drawAd}`;
    this.cost1.color = amountColour(reliqueData.adsLeft > 0);
    this.score_cost.text = `积分 ${changeNumToK(reliqueData.score, 0)}/${expend}`;
    this.score_cost.color = amountColour(reliqueData.score >= expend);
    showDrawCosts(this.btn_find, this.btn_find_more);
    showRedPoint(this.btn_ads, reliqueData.getAdsRed());
    showRedPoint(this.btn_find.node, reliqueData.getLuckyDrawRed(DrawKind.one));
    showRedPoint(this.btn_find_more.node, reliqueData.getLuckyDrawRed(DrawKind.five));
    showRedPoint(this.btn_score, reliqueData.getReliqueScoreRed());
  };

  /** One draw at a time, with its effect. A failed one leaves the buttons free. */
  async #draw(ask: () => Promise<Drawn | undefined>): Promise<void> {
    // Further clicks are dropped and not queued.
    if (this.isDrawing) return;
    this.isDrawing = true;
    const drawn = await ask();
    // The view may have gone while the server was answering. The rewards are already stored by
    // then, so just the presentation is left out.
    if (!this.valid) return;
    const isValued = !!drawn && sysData.sysRelique.getValuedReliqueIds(drawn.rewards).length > 0;
    // With the effect, a precious relic makes 1.8 + 1 = 2.8 seconds; with the effect skipped it is
    // 1, and 0 for common rewards. Without a result there is no wait.
    const pause = drawn ? (skipsEffect() ? 0 : Pause.effect) + (isValued ? Pause.valued : 0) : 0;
    if (drawn) presentDraw(drawn);
    // The guard is lifted through the timer even at a pause of 0.
    this.scheduleOnce(() => {
      this.isDrawing = false;
    }, pause);
  }

  onClickGetRelique(): Promise<void> {
    return this.#draw(() => requestGetRelique(DrawKind.one));
  }

  onClickGetMoreRelique(): Promise<void> {
    return this.#draw(() => requestGetRelique(DrawKind.five));
  }

  onClickGetScoreRelique(): Promise<void> {
    return this.#draw(onRequestScoreRelique);
  }

  onBuyRelique(): void {
    // The bare name is the function from draw.ts and not this method. If no tickets are missing,
    // the count of 0 makes it do nothing.
    onBuyRelique(...missingTickets());
  }

  /** Nobody shall watch one in vain. */
  onWatchAd(): void {
    // Checked before the video starts, since #draw would drop the request afterwards.
    if (!this.isDrawing) watchAd(() => this.#draw(() => requestGetRelique(DrawKind.ad)));
  }

  onClickCheck(): void {
    // Takes the value that switchSkip gives back, so a refused change puts the tick back to off.
    this.img_check.checked = switchSkip();
  }
}
