import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { arrangeNow } from '#engine/ui/arrange';
import { RichText } from '#engine/ui/rich-text';
import { RowList } from '../../kit/row-list';
import { ListViewItem } from '../../lists/list-view-item';
import { ViewObject } from '../../views/view-object';

const FOLDED = -90;
const UNFOLDED = 90;
/** Between the caption and the list. */
const GAP = 4;

/** A caption that unfolds a list of texts to choose from. */
export class CommonListView extends Component {
  txtName = ref(RichText);
  arrow = ref(Node);
  /** Shown while unfolded. */
  scrView = ref(Node);
  content = ref(RowList);
  data: readonly string[] = [];
  curIdx = 0;
  isClick = false;
  /** Gets the text as it is shown, tags and all. */
  clickCallback: ((index: number, text: string) => void) | null = null;
  clickBtnCallback: (() => void) | null = null;

  setData(texts: readonly string[] = [], chosen = texts[0] ?? ''): void {
    this.data = texts;
    this.txtName.text = `<b>${chosen}</b>`;
    this.#unfold(false);
    this.content.showRows(texts, ListViewItem, (row, text, index) => {
      row.setData(text);
      row.clickHandler = shown => {
        this.txtName.text = shown;
        this.#unfold(false);
        this.curIdx = index;
        this.clickCallback?.(index, shown);
      };
    });
  }

  onClick(): void {
    const isUnfolded = !this.isClick;
    // Others fold first: what they stand in together is then raised for this one.
    this.clickBtnCallback?.();
    this.#unfold(isUnfolded);
  }

  closeView(): void {
    this.#unfold(false);
  }

  #unfold(isUnfolded: boolean): void {
    if (isUnfolded === this.isClick) return;
    this.isClick = isUnfolded;
    this.arrow.angle = isUnfolded ? UNFOLDED : FOLDED;
    this.scrView.active = isUnfolded;
    this.#raise(isUnfolded);
    if (isUnfolded) this.#findRoom();
  }

  /** Over its neighbours, and over those of all that it stands in. */
  #raise(isRaised: boolean): void {
    for (let { node } = this; node.parent && !node.getComponent(ViewObject); node = node.parent) {
      node.priority = isRaised ? 1 : 0;
      node.parent.childOrder = 'priority';
    }
  }

  /** Below the caption, or above it where the screen would cut it off. */
  #findRoom(): void {
    const { node, scrView } = this;
    arrangeNow(scrView);
    const isBelow = node.worldBox.y >= scrView.height + GAP;
    scrView.setAnchor(0.5, isBelow ? 1 : 0);
    scrView.y = (isBelow ? -1 : 1) * (node.height / 2 + GAP);
  }
}
