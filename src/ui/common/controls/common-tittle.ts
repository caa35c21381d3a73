/*
 * Shows the name of the title found for a level, and hides the whole node where there is none.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';

/** The title that belongs to a title level. */
export class CommonTittle extends Component {
  txtName = ref(Label);

  setData(level: number): void {
    const [title] = sysData.sysTitles?.getTitleByLevel(level) ?? [];
    this.node.active = !!title;
    this.txtName.text = title?.name ?? '';
  }
}
