/*
 * Starts the clip 'play' on load, if a model is found among the children.
 */
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';

/** Effects have one clip. */
export class TDEffectModel extends Component {
  override onLoad(): void {
    this.node.getComponentInChildren(ModelView)?.clips.play('play');
  }
}
