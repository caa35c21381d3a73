import { Component } from '#engine/component';
import { game } from '#engine/game';
import { ModelView } from '#engine/motion/model';
import type { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { instanceOf } from '#state/prefab-manage';
import { setLayer } from '#state/utils';

/** Seconds for which an effect and a figure stay. */
const EFFECT = 5;
const FIGURE = 3;

/** Tries an effect beside a figure that moves. */
export class ParticleTest extends Component {
  skeletalAnimation = ref(ModelView);
  prefab = ref(Prefab);
  prefab1 = ref(Prefab);

  onclick(): void {
    this.skeletalAnimation.clips.play();
  }

  onclickT(): void {
    this.onclick();
    const holder = this.skeletalAnimation.node.parent!;
    const effect = this.#show(this.prefab, holder, EFFECT);
    setLayer(effect, holder);
  }

  onclickHero(): void {
    this.#show(this.prefab1, game.scene, FIGURE);
  }

  /** Each goes by its own time, whatever becomes of this one. */
  #show(prefab: Prefab, holder: Node, seconds: number): Node {
    const node = instanceOf(prefab);
    holder.addChild(node);
    node.addComponent(ShortLived).seconds = seconds;
    return node;
  }
}

/** Ends its node after some time. */
export class ShortLived extends Component {
  seconds = 0;

  override start(): void {
    this.scheduleOnce(() => this.node.destroy(), this.seconds);
  }
}
