import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { CCLog } from '#startup/cc-log';

/** A row of a drop-down list. */
export class ListViewItem extends Component {
  line = ref(Sprite);
  txtName = ref(RichText);
  /** Gets the text as it is shown, tags and all. */
  clickHandler: ((text: string) => void) | null = null;
  data = '';

  setData(text: string): void {
    this.data = `<b>${text}</b>`;
    this.txtName.text = this.data;
  }

  onclickButton(): void {
    CCLog('点击===');
    this.clickHandler?.(this.data);
  }
}
