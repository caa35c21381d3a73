import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** As long for every text, so that the next one is not kept waiting: the bar twice at so many design units a second. */
const PACE = 120;

/** News of the map cross a bar, one after the other. */
export class GvgNotice extends Component {
  gvgNoticeLb = ref(Label);
  gvgNoticeRoot = ref(Node);
  _noticeQueue: string[] = [];

  showNotice(text: string): void {
    this._noticeQueue.push(text);
    if (!this.gvgNoticeRoot.active) this.checkNextNotice();
  }

  checkNextNotice(): void {
    const text = this._noticeQueue.shift();
    if (text === undefined) this.gvgNoticeRoot.active = false;
    else this.scrollDisplayNotice(text);
  }

  scrollDisplayNotice(text: string): void {
    this.gvgNoticeRoot.active = true;
    const { node } = this.gvgNoticeLb;
    this.gvgNoticeLb.text = text;
    this.gvgNoticeLb.layoutNow();
    const bar = node.parent!.width;
    const way = bar + node.width;
    node.setPosition(way / 2, node.y, node.z);
    tween(node)
      .by((2 * bar) / PACE, { x: -way })
      .call(() => this.checkNextNotice())
      .start();
  }
}
