import type { ClipData, ClipMark } from '../clip-data';
import type { Component } from '../component';
import { Emitter } from '../emitter';
import { callMethods } from '../named-methods';
import { Playhead } from './playhead';
import type { PoseLayer } from './pose';

/** A clip as one player has it. */
export class Clip {
  /** Factor on its time. */
  speed = 1;

  constructor(
    readonly name: string,
    readonly data: ClipData,
  ) {}

  /** Seconds at speed 1. */
  get length(): number {
    return this.data.length;
  }
}

interface ClipEvents {
  /** The end of a clip that does not loop. A clip that gives way to another never ends. */
  finished: [clip: Clip];
  /** Also at the end of each round of a clip that loops. */
  'last-frame': [clip: Clip];
}

const FADE = 0.15;

/**
 * Plays the clips of a model or a node. At a marked frame the method that the mark names is called on the components
 * of the animated node.
 */
export class Clips extends Emitter<ClipEvents> {
  readonly #owner: Component;
  readonly #clips: Clip[] = [];
  #current: Clip | null = null;
  #head: Playhead | null = null;
  #paused = false;
  /** Time that was left of a frame when one of its marks or ends started another clip. */
  #rest = 0;
  #before: PoseLayer | null = null;
  #fade = 0;
  #fadeLeft = 0;

  constructor(owner: Component, clips: Readonly<Record<string, ClipData>> = {}) {
    super();
    this.#owner = owner;
    for (const [name, data] of Object.entries(clips)) this.add(name, data);
  }

  /** The same clips for another owner, at rest. */
  copyFor(owner: Component): Clips {
    const copy = new Clips(owner);
    for (const clip of this.#clips) copy.add(clip.name, clip.data);
    return copy;
  }

  get list(): readonly Clip[] {
    return this.#clips;
  }

  get(name: string): Clip | null {
    return this.#clips.find(clip => clip.name === name) ?? null;
  }

  /** Takes the place of a clip with the same name. */
  add(name: string, data: ClipData): Clip {
    const clip = new Clip(name, data);
    const known = this.#clips.findIndex(other => other.name === name);
    if (known < 0) this.#clips.push(clip);
    else this.#clips[known] = clip;
    return clip;
  }

  /** What plays or has played last. */
  get current(): Clip | null {
    return this.#current;
  }

  get playing(): boolean {
    return this.#head !== null && !this.#head.ended && !this.#paused;
  }

  /** Seconds into the current clip. */
  get time(): number {
    return this.#head?.time ?? 0;
  }

  /** From its start; the first clip when no name is given. False when there is no such clip. */
  play(name = this.#clips[0]?.name ?? ''): boolean {
    return this.crossFade(name, 0);
  }

  /** As `play`, while the picture goes over to the new clip in some seconds. */
  crossFade(name: string, seconds = FADE): boolean {
    const clip = this.get(name);
    if (!clip) return false;
    this.#before =
      this.#head && seconds > 0 ? { clip: this.#head.clip, time: this.#head.time, weight: 1 } : null;
    this.#fade = seconds;
    this.#fadeLeft = seconds;
    this.#current = clip;
    this.#head = new Playhead(clip.data, clip.data.loop ?? false);
    this.#paused = false;
    this.#rest = 0;
    return true;
  }

  pause(): void {
    this.#paused = true;
  }

  resume(): void {
    this.#paused = false;
  }

  /** Back to the rest of the figure. */
  stop(): void {
    this.#current = null;
    this.#head = null;
    this.#before = null;
  }

  step(dt: number): void {
    const head = this.#head;
    const clip = this.#current;
    if (!head || !clip || this.#paused || this.#owner.node.ending) return;
    const seconds = dt + this.#rest;
    this.#rest = 0;
    this.#fadeLeft -= seconds;
    if (this.#fadeLeft <= 0) this.#before = null;
    const left = head.advance(seconds * clip.speed, this.#reach);
    if (this.#head && this.#head !== head && clip.speed > 0) this.#rest = left / clip.speed;
  }

  /** Whether the clip goes on after the mark or, for null, the last frame that it has come to. */
  readonly #reach = (mark: ClipMark | null): boolean => {
    const head = this.#head;
    if (mark) callMethods(this.#owner.node, mark.method, ...(mark.args ?? []));
    else this.#reachEnd(head!, this.#current!);
    return this.#head === head && !this.#paused && !this.#owner.node.ending;
  };

  /** What the picture is made of now. */
  get layers(): PoseLayer[] {
    if (!this.#head) return [];
    const now = { clip: this.#head.clip, time: this.#head.time, weight: 1 };
    if (!this.#before) return [now];
    this.#before.weight = this.#fadeLeft / this.#fade;
    now.weight = 1 - this.#before.weight;
    return [this.#before, now];
  }

  #reachEnd(head: Playhead, clip: Clip): void {
    this.emit('last-frame', clip);
    if (head.ended && this.#head === head) this.emit('finished', clip);
  }
}
