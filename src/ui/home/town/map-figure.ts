import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import type { PlayerShow } from '#messages/records/player-show';
import { beginLoad } from '#state/latest-load';
import type { ModelLook } from '#state/player/looks';
import type { DressRow } from '#state/tables/sys-set';
import { loadUIRole, loadUItModelByPet, setSpriteAni } from '#state/utils';

/** Clips of heroes. */
const AnimationState = { Run: 'run', Await: 'await' } as const;
type AnimationState = (typeof AnimationState)[keyof typeof AnimationState];

/** For heroes whose look nobody knows. */
const USUAL_MODEL = 'jian';

/** Seconds that a bubble stays. */
const SPEECH = 4;
/** Longer texts have several lines. */
const BREADTH = 180;

/** A player's hero in the town. */
export class MapFigure extends Component {
  body = ref(Node);
  petNode = ref(Node);
  nameTxt = ref(Label);
  title = ref(Sprite);
  /** Marks the player's own hero. */
  ownMark = ref(Node);
  bubble = ref(Node);
  speech = ref(Label);
  /** Of the others; the own figure has none, nor has one that is on its way out. */
  iplayerShow: PlayerShow | null = null;
  /** Design units a second. */
  speed = 120;
  #state: AnimationState = AnimationState.Await;

  override onLoad(): void {
    this.bubble.active = false;
  }

  loadModel(look: ModelLook): void {
    const model = look.model || USUAL_MODEL;
    void loadUIRole({ ...look, model }, this.body).then(() => this.valid && this.playAni(this.#state));
  }

  _setRoleName(name: string, _playerId: number): void {
    this.nameTxt.text = name;
  }

  setIsSelfNode(isOwn: boolean): void {
    this.ownMark.active = isOwn;
  }

  setCh(title: DressRow | undefined): void {
    this.title.node.active = title !== undefined;
    if (title) setSpriteAni(title, this.title);
  }

  setPet(petId: number): void {
    const { petNode } = this;
    if (petId > 0) {
      void loadUItModelByPet(petId, petNode).then(() => this.valid && this.playAni(this.#state));
      return;
    }
    // Nor is the one wanted that may still be loading.
    beginLoad(petNode);
    petNode.destroyAllChildren();
  }

  playAni(state: AnimationState): void {
    this.#state = state;
    for (const holder of [this.body, this.petNode]) {
      const clips = holder.getComponentInChildren(ModelView)?.clips;
      // Pets have no clip of their own for waiting.
      const clip = clips?.get(state) ? state : 'idle';
      if (clips && clips.current?.name !== clip) clips.crossFade(clip);
    }
  }

  get isWalking(): boolean {
    return this.#state === AnimationState.Run;
  }

  /** In as many seconds, or as its speed allows. */
  walkTo({ x, y }: Readonly<Vec2>, seconds?: number, arrived: () => void = () => {}): void {
    const { node } = this;
    const way = Math.hypot(x - node.x, y - node.y);
    const side = x < node.x ? -1 : 1;
    for (const holder of [this.body, this.petNode]) holder.setScale(side, 1);
    this.petNode.x = -side * PET_PLACE;
    stopTweens(node);
    this.playAni(AnimationState.Run);
    tween(node)
      .to(seconds ?? way / this.speed, { x, y })
      .call(() => {
        this.playAni(AnimationState.Await);
        arrived();
      })
      .start();
  }

  say(text: string): void {
    const { speech } = this;
    speech.text = text;
    speech.wrapWithin(BREADTH);
    this.bubble.active = true;
    this.scheduleOnce(this.#fallSilent, SPEECH);
  }

  #fallSilent = (): void => {
    this.bubble.active = false;
  };
}

/** Behind its owner. */
const PET_PLACE = 62;
