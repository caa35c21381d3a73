import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import type { CardRow } from '../rows';
import { dailyRewards, isForGood } from './card-rules';

/**
 * Amount and number in units of 100,000; they are 0 and 1 where they are missing. What comes each day for good has the
 * number 0.
 */
export type CardGift = readonly [itemId: number, amount?: number, number?: number];

/** All that a card brings, and how often. */
export function giftsOf(row: CardRow): CardGift[] {
  const days = isForGood(row) ? 0 : row.effectTime;
  const gifts = (rewards: readonly (readonly [number, number])[], times: number) =>
    rewards.map(([itemId, amount]): CardGift => [itemId, amount * WHOLE, times * WHOLE]);
  return [...gifts(row.openRewards, 1), ...gifts(dailyRewards(row), days)];
}

export class ActivityAwardItem extends Component {
  item = ref(PropItem);
  nameLb = ref(Label);
  numLb = ref(Label);

  setData(itemId: number, amount = 0, number = WHOLE): void {
    this.item.setData({ itemId, amount: amount / WHOLE });
    this.nameLb.text = sysData.sysItem.getItemCfg(itemId)?.name ?? '';
    this.numLb.text = number === 0 ? '每日' : String(Number((number / WHOLE).toFixed(2)));
  }
}

/** What a privilege card brings in all. */
export class ActivityCardShowAwardView extends ViewObject {
  scroll = ref(ScrollView);
  row = ref(Prefab);
  titleLb = ref(Label);
  /** Lucky bags. */
  numLb = ref(Label);
  #list: XScrollView | null = null;
  #cardId = 0;
  #gifts: readonly CardGift[] = [];

  initData(cardId: number, gifts: readonly CardGift[], title: string): void {
    this.#cardId = cardId;
    this.#gifts = gifts;
    this.titleLb.text = title;
  }

  override onEnable(): void {
    this.#list ??= new XScrollView(this.scroll);
    this.#list.showRows(this.#gifts, this.row, ActivityAwardItem, (item, gift) => item.setData(...gift));
    const bags = playerData.activityRechargeData.hasFudaiNum(this.#cardId);
    this.numLb.text = bags ? `累计福袋数量：${bags}` : '';
  }

  override onDestroy(): void {
    this.#list?.destroy();
  }
}
