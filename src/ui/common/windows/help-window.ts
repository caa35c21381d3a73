/*
 * Shows one row of the help table, looked up by its id, as a title and a bold text until its
 * button closes it.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { ViewObject } from '../../views/view-object';

/** Explains a feature in the words of the help table. */
export class HelpWindow extends ViewObject {
  title = ref(Label);
  rich_desc = ref(RichText);

  /**
   * Title and text fall back separately when undefined.
   */
  initData(helpId: number): void {
    const { title = '暂未配置', text = 'helpTips表配置' } = sysData.sysHelpTips.getHelpData(helpId) ?? {};
    this.title.text = title;
    this.rich_desc.text = `<b>${text}</b>`;
  }

  onClickOk(): void {
    this.close();
  }
}
