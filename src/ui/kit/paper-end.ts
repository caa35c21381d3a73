import { Component } from '#engine/component';
import { ScrollView } from '#engine/ui/scroll-view';
import { Widget } from '#engine/ui/widget';

/** Frames between two looks: rows come and go rarely. */
const PAUSE = 10;
/** Design units between a list and the end of the paper, where nothing else stands below the list. */
const MARGIN = 50;

/** Lets the paper of a calendar end with the rows of its list, where they do not reach down to the end of the page. */
export class PaperEnd extends Component {
  #end: number | null = null;
  #frames = 0;

  override lateUpdate(): void {
    const widget = this.getComponent(Widget);
    if (!widget || this.#frames++ % PAUSE !== 0) return;
    this.#end ??= widget.bottom ?? 0;
    widget.bottom = this.#end + this.#unused;
  }

  /** What the list at the end of the page leaves free. */
  get #unused(): number {
    const page = this.node.parent!;
    const { y } = page.worldBox;
    const last = page
      .getComponentsInChildren(ScrollView)
      .filter(({ node, vertical }) => vertical && node.activeInScene && node.worldBox.y - y < MARGIN);
    const free = last.map(({ node, content }) => node.height - content.height);
    return free.length > 0 ? Math.max(0, Math.min(...free)) : 0;
  }
}
