import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';

/** News that run through a line one after the other. The line shows only while there are some. */
export class CommonMarquee extends Component {
  marqueeLb = ref(Label);
  marqueeRoot = ref(Node);
  _mqQueue: string[] = [];

  override start(): void {
    overallEventTarget.on('ShowMarquee', this.showMarquee, this);
  }

  showMarquee(text: string): void {
    this._mqQueue.push(text);
    if (!this.marqueeRoot.active) this.checkNextMarquee();
  }

  checkNextMarquee(): void {
    const text = this._mqQueue.shift();
    this.marqueeRoot.active = text !== undefined;
    if (text !== undefined) this.scrollDisplayMarquee(text);
  }

  scrollDisplayMarquee(text: string): void {
    const { node } = this.marqueeLb;
    this.marqueeRoot.active = true;
    this.marqueeLb.text = text;
    this.marqueeLb.layoutNow();
    const room = node.parent?.width ?? 0;
    const distance = room + node.width;
    node.setPosition(distance / 2, node.y, node.z);
    // As long for every text, so that the next one is not kept waiting.
    tween(node)
      .by((2 * room) / 60, { x: -distance })
      .call(() => this.checkNextMarquee())
      .start();
  }
}
