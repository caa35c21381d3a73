import { Component } from '#engine/component';
import { Node } from '#engine/node';
import type { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ownedTiers, Tier } from '#features/recharge/records';
import type { ItemPair } from '#state/public-def/items';
import type { XScrollView } from '#ui/lists/x-scroll-view';
import { PropItem } from '#ui/widgets/prop-item';

const NEAR_TOP = 0.1;

/** What one goal of a war order or a fund brings. */
export interface TierRewards {
  /** The goal, such as a level, and what it is counted in. */
  goal: string;
  unit: string;
  free: readonly ItemPair[];
  first: readonly ItemPair[];
  /** Nobody can buy this tier here; it shows only to those who have it. */
  second?: readonly ItemPair[];
  isReached: boolean;
  /** Tiers bought and taken. */
  bought: number;
  taken: number;
  claim(): unknown;
}

const isLeft = ({ isReached, bought, taken }: TierRewards) =>
  isReached && (ownedTiers(bought) & ~taken) !== 0;

/** Where each list was last scrolled to: what it held then, and how many goals were reached. */
const sought = new WeakMap<XScrollView, string>();

/**
 * Fills a list, and brings the goals that were reached last into sight. `contentId` differs for each war order or step of a
 * fund that the list can hold; `addLast` adds what else stands below.
 */
export function showTiers(
  list: XScrollView,
  prefab: Prefab,
  contentId: number,
  rows: readonly TierRewards[],
  addLast?: () => void,
): void {
  list.showRows(rows, prefab, TierRow, (item, row) => item.setData(row));
  addLast?.();
  const reached = rows.filter(({ isReached }) => isReached).length;
  // Who reads elsewhere is not disturbed by each new point.
  const place = `${contentId} ${reached}`;
  if (sought.get(list) === place) return;
  sought.set(list, place);
  const share = reached / rows.length;
  list.scrollView.scrollToPercentVertical(1 - (share < NEAR_TOP ? 0 : share));
}

/** A goal with its rewards: those for all, then those for buyers. */
export class TierRow extends Component {
  goalLb = ref(Label);
  unitLb = ref(Label);
  freeItems = ref(Node);
  firstItems = ref(Node);
  secondItems = ref(Node);
  getBtn = ref(Node);
  got = ref(Node);
  notReached = ref(Node);
  #claim: TierRewards['claim'] = () => {};

  setData(row: TierRewards): void {
    const { goal, unit, free, first, second = [], isReached, bought, taken } = row;
    this.#claim = row.claim;
    this.goalLb.text = goal;
    this.unitLb.text = unit;
    const owned = ownedTiers(bought);
    const show = (parent: Node, rewards: readonly ItemPair[], tier: number) => {
      parent.active = rewards.length > 0;
      PropItem.showItems(parent, rewards, true, true, cell => {
        cell.getComponent(PropItem)!.setGetIcon((taken & tier) !== 0);
        cell.getComponent(PropItem)!.setLockIcon((owned & tier) === 0);
      });
    };
    show(this.freeItems, free, Tier.free);
    show(this.firstItems, first, Tier.first);
    show(this.secondItems, owned & Tier.second ? second : [], Tier.second);
    this.getBtn.active = isLeft(row);
    this.got.active = isReached && !isLeft(row);
    this.notReached.active = !isReached;
  }

  onclickGet(): unknown {
    return this.#claim();
  }
}
