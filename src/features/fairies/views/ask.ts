import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';

interface Answers {
  yes(): void;
  /** However else the window closes. */
  no(): void;
}

/** A question that has to be answered. Just one of the two runs. */
export function ask(text: string, { yes, no }: Answers): void {
  let isConfirmed = false;
  viewManage.open(DRD.window.confirmwindow, view => {
    view.init(text, () => {
      isConfirmed = true;
    });
    view.btnClose.active = false;
    view.cancelCallback = () => (isConfirmed ? yes() : no());
  });
}
