/*
 * Shows a career in preview form and opens its talents or skills, depending on the action name
 * that the button passes.
 */
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { ViewObject } from '#ui/views/view-object';
import { CareerView } from './career-view';

/** Any career, with ways to its talents and skills. */
export class CareerPreview extends ViewObject {
  career_view = ref(CareerView);
  closeCallback: (() => void) | null = null;
  #career = 0;

  setData(
    career: number,
    level: number,
    _heroView: ViewObject | null = null,
    _treeView: ViewObject | null = null,
  ): void {
    // Kept for the buttons, which need the career long after this call.
    this.#career = career;
    // With the preview flag set, CareerView writes the career's own lvMAX or the awakening word in
    // place of the level.
    this.career_view.setData(career, level, null, true);
  }

  onClickButton(_event: unknown, action: string): void {
    if (action === 'talent') {
      this.viewManage.shortLoad(DRD.viewObject.previewTalent, view => {
        view.show();
        view.initView(this.#career);
      });
    } else if (action === 'skill') {
      this.viewManage.shortLoad(DRD.viewObject.skillPreview, view => {
        view.show();
        view.initData(this.#career, this);
      });
    }
  }

  onClose(): void {
    this.closeCallback?.();
    this.close();
  }
}
