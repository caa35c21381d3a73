import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { BoxRow } from '../rows';
import type { BoxOpening } from '../screen/box-opening';
import { LuckyBagItem } from './lucky-bag-item';

const A_LINE = 3;
/** Of the ground behind one, two and more lines of bags. */
const HEIGHTS = [540, 840, 1100] as const;

/** What was in the bag that the player has caught: more bags. */
export class LuckyBagEquipView extends HalfFullScreenView {
  frame = ref(Node);
  list = ref(RowList);
  closeCallback: (() => void) | null = null;
  #bags: LuckyBagItem[] = [];

  override onLoad(): void {
    overallEventTarget.on('OpenLuckyBox', this.#opened, this);
  }

  initView([, bags, boxes]: BoxRow['consume'][number], equipView: BoxOpening): void {
    this.frame.height = HEIGHTS[Math.ceil(bags / A_LINE) - 1] ?? HEIGHTS[2];
    this.#bags = [];
    const positions = Array.from({ length: bags }, (_, i) => i + 1);
    this.list.showRows(positions, LuckyBagItem, (bag, position) => {
      bag.setData(position, boxes, equipView);
      this.#bags.push(bag);
    });
  }

  #opened = (position: number): void => this.#bags[position - 1]?.setHasGet();

  onClose(): void {
    this.close();
  }

  /** Also when the player is led elsewhere: the bag that he has caught waits for an end. */
  override close(): void {
    const { closeCallback } = this;
    this.closeCallback = null;
    closeCallback?.();
    super.close();
  }
}
