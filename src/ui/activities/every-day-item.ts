import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ItemPair } from '#state/public-def/items';
import { TaskState } from '#state/task-progress';
import { PropItem } from '../widgets/prop-item';

type Rewards = readonly ItemPair[];

/** What the player can get on the page of an activity, and what he does for it. */
export interface RewardOffer {
  title: string;
  /** How far he is, or how often he can have it. */
  tips?: string;
  rewards: Rewards;
  state: TaskState;
  /** On the button that leads to where it is earned. */
  way?: string;
  /** In place of "已领取" once it is gone. */
  gone?: string;
  tapped(): unknown;
}

/** A row of rewards with the button that takes them, buys them or leads to them. */
export class ActivityEveryDaySVItem1 extends Component {
  titleTxt = ref(Label);
  tipsTxt = ref(Label);
  itemParentNode = ref(Node);
  receiveBtn = ref(Node);
  priceTxt = ref(Label);
  /** The currency of a price, or the sign of a video. */
  itemSprites = ref(Sprite);
  gotoBtn = ref(Node);
  gotoTxt = ref(Label);
  received = ref(Node);
  receivedTxt = ref(Label);
  red = ref(Node);
  #tapped: RewardOffer['tapped'] = () => {};

  /** A price is filled in afterwards. */
  setData({ title, tips = '', rewards, state, way = '', gone = '已领取', tapped }: RewardOffer): void {
    this.#tapped = tapped;
    this.titleTxt.text = title;
    this.tipsTxt.text = tips;
    PropItem.showItems(this.itemParentNode, rewards);
    this.receiveBtn.active = state === TaskState.claimable;
    this.priceTxt.text = '领取';
    this.itemSprites.node.active = false;
    this.red.active = true;
    this.gotoBtn.active = state === TaskState.running && way !== '';
    this.gotoTxt.text = way;
    // What time alone brings has no way.
    const isUnderWay = state === TaskState.running && way === '';
    const note = state === TaskState.claimed ? gone : isUnderWay ? '进行中' : '';
    this.received.active = note !== '';
    this.receivedTxt.text = note;
  }

  onReceiveBtnClickCB(): unknown {
    return this.#tapped();
  }
}

const order = [TaskState.claimable, TaskState.running, TaskState.claimed];

/** What can be taken comes first, what has been taken last. */
export function inOrder<Row>(rows: readonly Row[], stateOf: (row: Row) => TaskState): Row[] {
  return order.flatMap(state => rows.filter(row => stateOf(row) === state));
}
