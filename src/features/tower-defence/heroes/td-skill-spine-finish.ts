import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';

const USUAL = 0.5;

/** An effect that goes when it has played. */
export class TDSkillSpineFinish extends Component {
  override start(): void {
    const clips = this.node.getComponentInChildren(ModelView)?.clips;
    if (clips?.play('play')) clips.once('finished', this.#end);
    // Also for those that would play on for ever.
    if (!clips?.current || clips.current.data.loop) this.scheduleOnce(this.#end, USUAL);
  }

  #end = (): void => this.node.destroy();
}
