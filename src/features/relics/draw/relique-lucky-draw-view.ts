/*
 * Shows the state of the relic draws and passes taps on to the helpers in './draw'. Events and
 * taps do not patch single labels with new amounts: updateInfo reads playerData and the tables
 * again and repaints, so the view keeps no copy that could go stale. Draws run through one private
 * method, which uses isDrawing to let a single request run at a time and then picks the way to
 * present the result. initView has to come first, since it sets up the quantity widgets and then
 * calls updateInfo for the rest.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Toggle } from '#engine/ui/toggle';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, openHelpWindow, showCommonReward, showRedPoint } from '#state/utils';
import { summedUp } from '#ui/common/rewards/summed-up';
import { amountColour, Price } from '#ui/kit/price';
import { ViewObject } from '#ui/views/view-object';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { openBook } from '../cells/relique-item';
import { hasScoreCard } from '../relique-data';
import { DrawKind } from '../rows';
import {
  type Drawn,
  drawsHundred,
  missingTickets,
  onBuyRelique,
  onRequestScoreRelique,
  presentDraw,
  requestGetRelique,
  showDrawCosts,
  skipsEffect,
  switchSkip,
  watchAd,
} from './draw';

const coloured = (text: string | number, colour: string) => `<color=${colour}>${text}</color>`;

/** How far it is to a relic that comes for certain. */
export function guaranteeText(left: number): string {
  const rest = coloured('(史诗)', '#fbde66') + coloured('品质以上符文', '#FFF4D3');
  // Zero and below read the same, so a count that has reached or passed the limit never shows as a
  // negative number of draws.
  if (left <= 0) return coloured('下次', '#7df263') + coloured(',必定出现', '#FFF4D3') + rest;
  return (
    coloured('再寻找', '#FFF4D3') + coloured(left, '#7df263') + coloured('次,必定出现', '#FFF4D3') + rest
  );
}

/** The ways to draw relics. */
export class ReliqueLuckyDrawView extends ViewObject {
  left_draw = ref(RichText);
  fw_quantity = ref(QuantityItem);
  gy_quantity = ref(QuantityItem);
  btn_ads = ref(Node);
  cost1 = ref(Label);
  btn_find = ref(Price);
  btn_find_more = ref(Price);
  btn_score = ref(Node);
  txt_score = ref(Label);
  /** Shows that the points will do. */
  score_effect = ref(Node);
  /** Hidden while the platform reviews the game. */
  node_lottery = ref(Node);
  img_check = ref(Toggle);
  summmon10Tips = ref(Node);
  /** For who lacks tickets. */
  btn_buy = ref(Node);
  /**
   * Set from the request until its result has been handed to the presentation. Meanwhile further
   * draws are dropped, and no advertisement starts.
   */
  isDrawing = false;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['GetReliqueSuceess', 'updateDayAlarmClock'] as const)
      on(event, () => this.updateInfo());
    on('JumpGetReliqueEffect', () => this.updateCheck());
    on('ReliqueScoreRed', () => this.updateRedPoint());
    // The bag reports changes of other items through the same event; here only the relic coin
    // leads to a repaint.
    on('BagItemChange', ({ id }) => {
      if (id === ItemIdStatic.ItemReliqueCoin) this.updateInfo();
    });
  }

  /**
   * initView has cleared first_relique_score, which getOtherReliqueScoreRed depends on, so the
   * dots outside have to be worked out again when the player leaves.
   */
  override onDestroy(): void {
    overallEventTarget.emit('ReliqueScoreRed');
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Relique);
  }

  override start(): void {
    this.initView();
  }

  initView(): void {
    const cost = sysData.sysRelique.getDrawCost(DrawKind.one);
    // The first entry of a cost is the item, the second the amount. Without a cost for a single
    // draw this counter is left alone, and the rest of the view still fills.
    if (cost) this.fw_quantity.init(cost[0]);
    this.gy_quantity.init(ItemIdStatic.ItemIdGold);
    this.node_lottery.active = !playerData.isReview;
    // Ends the reminder of points outside this view. The dot on the button in here does not look
    // at this flag.
    playerData.first_relique_score = false;
    this.updateInfo();
  }

  updateInfo(): void {
    const { reliqueData } = playerData;
    const { drawAd, expend, protectNum } = sysData.sysRelique.reliqueCfgRef;
    const { score } = reliqueData;
    // minCount runs up towards protectNum: a limit of 50 and a count of 48 leave 2 draws.
    this.left_draw.text = guaranteeText(protectNum - reliqueData.minCount);
    this.txt_score.text = `${changeNumToK(score, 0)}/${expend}`;
    // The colour tells whether the points suffice. The effect below also needs the card, so a
    // player with enough points and no card sees the good colour without the effect.
    this.txt_score.color = score >= expend ? '#fffcd7' : '#f74343';
    this.score_effect.active = score >= expend && hasScoreCard();
    // Shows what is left, not what is used: with a limit of 5 and 2 watched it reads 3/5.
    this.cost1.text = `${reliqueData.adsLeft}/${drawAd}`;
    this.cost1.color = amountColour(reliqueData.adsLeft > 0);
    showDrawCosts(this.btn_find, this.btn_find_more);
    this.summmon10Tips.active = drawsHundred();
    this.btn_buy.active = missingTickets()[1] > 0;
    this.updateCheck();
    this.updateRedPoint();
  }

  updateCheck(): void {
    this.img_check.checked = skipsEffect();
  }

  updateRedPoint(): void {
    const { reliqueData } = playerData;
    showRedPoint(this.btn_score, reliqueData.getReliqueScoreRed());
    showRedPoint(this.btn_ads, reliqueData.getAdsRed());
    showRedPoint(this.btn_find.node, reliqueData.getLuckyDrawRed(DrawKind.one));
    showRedPoint(this.btn_find_more.node, reliqueData.getLuckyDrawRed(DrawKind.five));
  }

  // Draws

  /** One at a time. */
  async #draw(ask: () => Promise<Drawn | undefined>, isHundred = false): Promise<void> {
    // A tap during a draw is dropped and not queued; its promise resolves at once.
    if (this.isDrawing) return;
    this.isDrawing = true;
    // The flag has to fall even when the request or the presentation throws, or this view could
    // start no further draw.
    try {
      const drawn = await ask();
      // Rewards of a hundred draws go through summedUp into the common window, others to
      // presentDraw. Without a result neither branch runs.
      if (drawn && isHundred) showCommonReward(summedUp(drawn.rewards));
      else if (drawn) presentDraw(drawn);
    } finally {
      this.isDrawing = false;
    }
  }

  onClickGetRelique(): Promise<void> {
    return this.#draw(() => requestGetRelique(DrawKind.one));
  }

  onClickGetMoreRelique(): Promise<void> {
    // Read once, so that the kind asked for and the way of presenting it agree even if
    // drawsHundred would answer differently after the reply.
    const isHundred = drawsHundred();
    return this.#draw(() => requestGetRelique(isHundred ? DrawKind.hundred : DrawKind.five), isHundred);
  }

  onClickGetScoreRelique(): Promise<void> {
    return this.#draw(onRequestScoreRelique);
  }

  onBuyRelique(): void {
    onBuyRelique(...missingTickets());
  }

  /** Rules, those of draws, and a draw for an advertisement. */
  onClickBtn(_event: unknown, data: string): void {
    // Any data besides '1' and '2' means the advertisement. isDrawing is tested before it starts,
    // and #draw tests again when watchAd calls back.
    if (data === '1') openHelpWindow(HELP_VIEW_ID.relique);
    else if (data === '2') openHelpWindow(HELP_VIEW_ID.relique_draw_tips);
    // Nobody shall watch one in vain.
    else if (!this.isDrawing) watchAd(() => this.#draw(() => requestGetRelique(DrawKind.ad)));
  }

  onClickCheck(): void {
    // The toggle takes the state that switchSkip returns, so it follows the stored setting and not
    // the tap.
    this.img_check.checked = switchSkip();
  }

  // What there is besides

  onClickOpenBook(): void {
    openBook(true);
  }

  showLuckyPointView(): void {
    this.viewManage.open(DRD.viewObject.reliqueLuckyPointView);
  }

  onClickOdds(): void {
    this.viewManage.open('view/relique/relique_odds');
  }
}
