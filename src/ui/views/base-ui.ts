import { Component } from '#engine/component';

/** From the lowest to the topmost. */
export const LayerType = {
  SceneUI: 'SceneUI',
  NormalUI: 'NormalUI',
  PopUI: 'PopUI',
  DialogUI: 'DialogUI',
  GuideUI: 'GuideUI',
} as const;
export type LayerType = (typeof LayerType)[keyof typeof LayerType];

/** A screen that `UIManager` opens by its class. */
export abstract class BaseUI extends Component {
  static prefabPath = '';
  static layerType: LayerType = LayerType.NormalUI;
}
