import { BaseUI, LayerType } from '#ui/views/base-ui';

/** To try the layers of `UIManager`. */
export class TestUI extends BaseUI {
  static override prefabPath = 'view/Test';
  static override layerType: LayerType = LayerType.PopUI;
}
