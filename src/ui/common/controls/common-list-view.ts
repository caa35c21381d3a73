import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { RowList } from '../../kit/row-list';
import { ListViewItem } from '../../lists/list-view-item';

const FOLDED = -90;
const UNFOLDED = 90;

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
    this.#unfold(!this.isClick);
    this.clickBtnCallback?.();
  }

  closeView(): void {
    this.#unfold(false);
  }

  #unfold(isUnfolded: boolean): void {
    this.isClick = isUnfolded;
    this.arrow.angle = isUnfolded ? UNFOLDED : FOLDED;
    this.scrView.active = isUnfolded;
  }
}
