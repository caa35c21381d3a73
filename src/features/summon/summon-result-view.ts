import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { type DisplayItem, shuffleArray } from '#state/utils';
import { Price } from '#ui/kit/price';
import { celebrate } from '#ui/views/celebrate';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { watchVideo } from '#ui/widgets/video';
import { askToPay, costOf, lacksWish, paysFor } from './draw';
import type { PoolRow } from './rows';
import { SummonDrawCode, type SummonDrawReply } from './summon-api';
import type { DrawSize } from './summon-data';
import { Flip, SummonFlipItem } from './summon-flip-item';
import { DRAW_AD, type SummonSysView } from './summon-sys-view';
import { skillItemOf } from './sys-summon';

/** How a card comes down: from so high, in so many seconds, and so long after the one before. */
const Fall = { height: 500, time: 0.4, pace: 0.1 } as const;

/** Seconds from the last card to the views that celebrate the best of them. */
const PAUSE = 0.5;

const SpecialQuality = { pet: 5, skill: 7 } as const;

/** What is presented in a view of its own when the card brings something special: the pet or the whole skill. */
export function specialOf(card: DisplayItem): number | undefined {
  const item = sysData.sysItem.getItemCfg(card.itemId);
  if (item?.type === ItemType.ItemTypeCompanion)
    return item.quality >= SpecialQuality.pet ? card.itemId : undefined;
  const skill = skillItemOf(card.itemId);
  if (!item || !skill || item.quality < SpecialQuality.skill) return undefined;
  const isWhole = skill === card.itemId || sysData.sysSummon.checkFragIsEnough(card);
  return isWhole ? skill : undefined;
}

/** Deals the cards of a draw and turns them over, the special ones last. */
export class SummonResultView extends FullScreenView {
  cost1Item = ref(QuantityItem);
  cost2Item = ref(QuantityItem);
  /** Stands in the middle for a single draw. */
  single = ref(SummonFlipItem);
  cards = refs(SummonFlipItem);
  /** Closed while cards are turning. */
  buttons = ref(Node);
  again = ref(Price);
  getScore = ref(Label);
  adSummon = ref(Label);
  adBtn = ref(Node);
  _isFliping = false;
  #pool!: PoolRow;
  #panel!: SummonSysView;
  #size: DrawSize = 1;
  /** Where the cards lie in the end. */
  readonly #heights = new Map<Node, number>();

  override onLoad(): void {
    overallEventTarget.onFor(this)('BagItemChange', ({ id }) => {
      if (this.#pool && paysFor(this.#pool, id)) this.refreshSummonCost();
    });
  }

  override isInstance(): boolean {
    return true;
  }

  init(
    pool: PoolRow,
    times: number,
    { rewards = [] }: SummonDrawReply,
    panel: SummonSysView,
    isScore = false,
    isAd = false,
  ): void {
    this.#pool = pool;
    this.#panel = panel;
    this.#size = times === 1 ? 1 : 10;
    const [score] = pool.scoreCost ?? pool.baseReward?.[0] ?? [0];
    const isCard = ({ itemId }: ItemChange) => itemId !== score;
    const won = rewards.filter(reward => !isCard(reward)).reduce((sum, { amount = 0 }) => sum + amount, 0);
    const items = rewards.filter(isCard).map(({ itemId = 0, amount = 0 }) => ({ itemId, amount }));
    this.getScore.text = `召唤积分+${won}`;
    this.getScore.node.active = won > 0;
    this.refreshSummonCost();
    this.again.node.active = !isScore;
    this.#refreshADSummonInfo(isAd);
    this.#deal(shuffleArray(items));
  }

  #deal(items: readonly DisplayItem[]): void {
    // The view may have been left while the cards of an earlier draw were turning.
    this.unscheduleAll();
    const isSingle = this.#size === 1;
    const places = isSingle ? [this.single] : this.cards;
    for (const card of [this.single, ...this.cards]) card.node.active = places.includes(card);
    const special = items.map(specialOf);
    const isHasty = this.#panel.jumpAnima;
    let allTurned = 0;
    for (const [i, card] of places.entries()) {
      const item = items[i];
      card.node.active = !!item;
      if (!item) continue;
      card.init(item);
      card.close();
      const landed = isHasty ? 0 : i * Fall.pace + Fall.time;
      this.#drop(card.node, isHasty ? undefined : i * Fall.pace);
      if (special[i] === undefined) this.scheduleOnce(() => card.showNormalResult(), landed);
      allTurned = Math.max(allTurned, landed + Flip.normal);
    }
    const waiting = places.filter((_, i) => special[i] !== undefined);
    // A single card has no others to wait for.
    const turn = isHasty || isSingle ? allTurned - Flip.normal : allTurned;
    for (const card of waiting) this.scheduleOnce(() => card.showSpecialResult(), turn);
    this.#setFlipping(true);
    const end = waiting.length > 0 ? turn + Flip.special : allTurned;
    this.scheduleOnce(() => this.getResultEnd(special.filter(id => id !== undefined)), end);
  }

  /** Without a delay the card lies there at once. */
  #drop(card: Node, delay?: number): void {
    const rest = this.#heights.get(card) ?? card.y;
    this.#heights.set(card, rest);
    card.y = rest;
    card.opacity = 255;
    if (delay === undefined) return;
    card.y = rest + Fall.height;
    card.opacity = 0;
    tween(card)
      .delay(delay)
      .call(() => void audioManage.playOneShot('sound/sound_1'))
      .to(Fall.time, { y: rest, opacity: 255 }, 'quadOut')
      .start();
  }

  /** All cards lie open; the special ones are presented. */
  getResultEnd(special: readonly number[]): void {
    if (special.length === 0) {
      this.#setFlipping(false);
      return;
    }
    celebrate(special, PAUSE);
    this.scheduleOnce(() => this.#setFlipping(false), PAUSE);
  }

  #setFlipping(isFlipping: boolean): void {
    this._isFliping = isFlipping;
    this.buttons.opacity = isFlipping ? 110 : 255;
  }

  refreshSummonCost(): void {
    const { itemCost, moneyCost, moneyMax } = this.#pool;
    this.cost1Item.init(itemCost[0][0]);
    this.cost2Item.init(moneyCost[0][0]);
    this.cost2Item.node.active = moneyMax > 0;
    const { itemId, amount } = costOf(this.#pool, this.#size);
    this.again.label.text = `召唤${this.#size}次`;
    this.again.show(itemId, amount, false);
  }

  #refreshADSummonInfo(isAd: boolean): void {
    const left = playerData.summonData.adsLeft(this.#pool);
    this.adSummon.text = `${left}/${this.#pool.ad}`;
    this.adBtn.active = isAd && left > 0;
  }

  onclickSummon(): void {
    if (this._isFliping) return;
    if (lacksWish(this.#pool)) viewManage.showTips('请选择心愿');
    else askToPay(this.#pool, this.#size, code => void this.#drawAgain(code), true);
  }

  onclickAdSummon(): void {
    watchVideo(DRAW_AD, () => this.#drawAgain(SummonDrawCode.ad));
  }

  async #drawAgain(code: SummonDrawCode): Promise<void> {
    const isAd = code === SummonDrawCode.ad;
    const size = isAd ? 1 : this.#size;
    const pool = this.#pool;
    const reply = await this.#panel.getSummonResult(size, code, pool);
    if (!reply) return;
    // Whoever has left meanwhile sees what he has won all the same.
    if (this.node.activeInScene) this.init(pool, size, reply, this.#panel, false, isAd);
    else this.#panel.present(pool, size, reply, code);
    tellRed(RedPointType.summonNew);
  }

  onclickClose(): void {
    if (!this._isFliping) this.close();
  }
}
