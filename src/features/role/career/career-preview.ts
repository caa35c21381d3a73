import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { ViewObject } from '#ui/views/view-object';
import { CareerView } from './career-view';

interface SkillPreview extends ViewObject {
  initData(career: number, opener: ViewObject): void;
}

/** Any career, with ways to its talents and skills. */
export class CareerPreview extends ViewObject {
  career_view = ref(CareerView);
  skillButton = ref(Node);
  closeCallback: (() => void) | null = null;
  #career = 0;

  setData(
    career: number,
    level: number,
    _heroView: ViewObject | null = null,
    _treeView: ViewObject | null = null,
  ): void {
    this.#career = career;
    this.career_view.setData(career, level, null, true);
    this.skillButton.active = resources.has('prefab', DRD.viewObject.skillPreview);
  }

  onClickButton(_event: unknown, action: string): void {
    if (action === 'talent') {
      this.viewManage.shortLoad(DRD.viewObject.previewTalent, view => {
        view.show();
        view.initView(this.#career);
      });
    } else if (action === 'skill') {
      this.viewManage.shortLoad(DRD.viewObject.skillPreview, (view: SkillPreview) => {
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
