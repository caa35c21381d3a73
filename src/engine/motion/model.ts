import type { Node } from '../node';
import { Clips } from './clips';
import { Figure } from './figure';
import { type Model, type Part, Rig } from './rig';

/** A figure that moves by the clips of its model, seen or not. It can wear others: weapons, wings, a halo. */
export class ModelView extends Figure {
  private shown: Model | null = null;
  private worn: Record<string, Model> = {};
  /** Clips can be added to it; what has been added goes with another model. */
  clips = new Clips(this);
  /** Played when the figure enters the scene, if nothing else is; "" for none. */
  firstClip = 'idle';
  #rig: Rig | null = null;
  #wornRigs = new Map<Rig, Model>();
  #hung = new Map<Node, string>();
  /** Seconds. What is worn moves by its own clip "idle". */
  #age = 0;

  get model(): Model | null {
    return this.shown;
  }
  set model(model: Model | null) {
    if (model === this.shown) return;
    model?.addRef();
    this.shown?.decRef();
    this.shown = model;
    this.clips = new Clips(this, model?.data.clips);
    this.#rig = null;
    this.looksDifferent();
  }

  /** Puts a model on the part of that name; null leaves what the figure carries there by itself. */
  wear(place: string, model: Model | null): void {
    const before = this.worn[place];
    if (before === model) return;
    model?.addRef();
    before?.decRef();
    if (model) this.worn[place] = model;
    else delete this.worn[place];
    this.#rig = null;
    this.looksDifferent();
  }

  wornAt(place: string): Model | null {
    return this.worn[place] ?? null;
  }

  /** Makes the node a child that stays with a part, such as an effect on the weapon. */
  hang(node: Node, part: string): void {
    this.node.addChild(node);
    this.#hung.set(node, part);
    this.#placeHung();
  }

  get parts(): readonly Part[] {
    const rig = this.#posed();
    return rig ? rig.parts : [];
  }

  override onLoad(): void {
    if (this.firstClip && !this.clips.current) this.clips.play(this.firstClip);
  }

  override animate(dt: number): void {
    this.#age += dt;
    if (this.clips.playing) {
      this.clips.step(dt);
      this.looksDifferent();
    }
    if (this.#hung.size > 0) this.#placeHung();
  }

  override copied(): void {
    this.shown?.addRef();
    for (const model of Object.values(this.worn)) model.addRef();
    this.clips = this.clips.copyFor(this);
  }

  override dispose(): void {
    this.shown?.decRef();
    for (const model of Object.values(this.worn)) model.decRef();
    this.shown = null;
    this.worn = {};
  }

  #posed(): Rig | null {
    if (!this.shown) return null;
    this.#rig ??= this.#build(this.shown);
    for (const [rig, { data }] of this.#wornRigs) {
      const clip = data.clips.idle;
      if (clip) rig.layers = [{ clip, time: this.#age % clip.length, weight: 1 }];
    }
    this.#rig.pose(this.clips.layers);
    return this.#rig;
  }

  #build(model: Model): Rig {
    const rig = new Rig(model);
    this.#wornRigs.clear();
    for (const [place, worn] of Object.entries(this.worn)) {
      const wornRig = new Rig(worn);
      rig.wear(place, wornRig);
      this.#wornRigs.set(wornRig, worn);
    }
    return rig;
  }

  #placeHung(): void {
    const rig = this.#posed();
    for (const [node, part] of this.#hung) {
      if (node.parent !== this.node) {
        this.#hung.delete(node);
        continue;
      }
      const place = rig?.placeOf(part);
      if (!place) continue;
      node.setPosition(place.x, place.y);
      node.angle = place.angle;
    }
  }
}
