import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { ref } from '#engine/refs';
import { pick } from '#state/utils';
import { AnimationName } from '../units/unit-kinds';

const IdleAnimationList: readonly string[] = [
  AnimationName.Await,
  AnimationName.Await,
  AnimationName.Awaitexp_1,
  AnimationName.Awaitexp_2,
];

/** Keeps a hero that is only shown from standing still: his idle clips follow each other by chance. */
export class ModelIdleState extends Component {
  skelAnim = ref(ModelView);

  override start(): void {
    const { clips } = this.skelAnim;
    clips.on('last-frame', this.#next, this);
    // A view may have begun another clip as soon as the model was there.
    if ((clips.current?.name ?? 'idle') === 'idle') clips.crossFade(AnimationName.Await);
  }

  override onDestroy(): void {
    this.skelAnim.clips.offOwner(this);
  }

  /** Leaves a model alone that a view has given another clip. */
  #next = (): void => {
    const { clips, node } = this.skelAnim;
    if (node.ending || !IdleAnimationList.includes(clips.current?.name ?? '')) return;
    clips.crossFade(pick(IdleAnimationList)!);
  };
}
