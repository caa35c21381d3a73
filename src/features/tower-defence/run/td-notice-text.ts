import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';

const LINES = 3;
const LINE = 35;
/** Seconds between two of them, and for which each shows. */
const EVERY = 0.5;
const SHOWN = 5;
const FADED = 125;

/** Up to three lines that tell what has happened, the latest at the bottom. */
export class TDNoticeText extends Component {
  noticeText = ref(Prefab);
  showNode = ref(Node);
  readonly _tdNoticeTxtQueue: string[] = [];

  override start(): void {
    this.schedule(this.#next, EVERY);
  }

  showTDNoticeTxt(text: string): void {
    this._tdNoticeTxtQueue.push(text);
  }

  destroyNoticeText(): void {
    this.showNode.children[0]?.destroy();
  }

  #next = (): void => {
    const text = this._tdNoticeTxtQueue.shift();
    if (text === undefined) return;
    if (this.showNode.children.length === LINES) this.destroyNoticeText();
    for (const line of this.showNode.children) {
      line.y += LINE;
      if (line.y > 10) line.opacity = FADED;
    }
    const line = instantiate(this.noticeText);
    line.getComponentInChildren(RichText)!.text = `<outline color=#2B2826 width=2>${text}</outline>`;
    this.showNode.addChild(line);
    // Its own timer ends with it.
    line.getComponentInChildren(RichText)!.scheduleOnce(() => line.destroy(), SHOWN);
  };
}
