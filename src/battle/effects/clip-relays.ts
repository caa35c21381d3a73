import { Component } from '#engine/component';
import { clipsOf } from '#engine/motion/node-animation';

/** Hands a pet's shot on to the pet. */
export class PetFrameEvent extends Component {
  petObject: { send(): void } | null = null;

  onSend(): void {
    this.petObject!.send();
  }
}

/** A strike of a soul sprite: tells each of its blows by its number, and ends with its clip. */
export class SoulHitEvent extends Component {
  hitCallback: ((index: number) => void) | null = null;
  index = 0;

  override start(): void {
    const clips = clipsOf(this.node);
    clips?.on('finished', () => this.node.destroy(), this);
    clips?.play();
  }

  onHitEvent(): void {
    const { index } = this;
    this.index++;
    this.hitCallback?.(index);
  }
}

/** Removes its node when the clip is over. */
export class ActionPlayEvent extends Component {
  override onLoad(): void {
    clipsOf(this.node)?.on('finished', () => this.node.destroy(), this);
  }
}

/** The entrance of a boss: when he is to be seen, and when it is over. */
export class BossEvent extends Component {
  onStageEventHandler: (() => void) | null = null;
  onStageEndEventHandler: (() => void) | null = null;

  onStageEvent(): void {
    this.onStageEventHandler?.();
  }

  onStageEndEvent(): void {
    this.onStageEndEventHandler?.();
  }
}
