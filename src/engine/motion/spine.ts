import type { ClipData, ClipMark, ModelData } from '../clip-data';
import { guarded } from '../errors';
import { Figure } from './figure';
import { Playhead } from './playhead';
import { Model, type Part, Rig } from './rig';

/** A model with several looks, whose clips are called animations and play on tracks. */
export interface SpineData extends ModelData {
  /** By name: the pictures of parts that differ from the model's own. */
  skins?: Record<string, Record<string, string>>;
}

export class Spine extends Model<SpineData> {}

/** An animation on a track, from its start until another takes its place or the track is cleared. */
export class TrackEntry {
  readonly head: Playhead;

  constructor(
    readonly track: number,
    readonly animation: string,
    clip: ClipData,
    readonly loop: boolean,
  ) {
    this.head = new Playhead(clip, loop);
  }

  /** Seconds of one round. */
  get length(): number {
    return this.head.clip.length;
  }
}

/** `complete` comes at the end of each round, `event` at each mark. */
type ListenerKind = 'start' | 'interrupt' | 'end' | 'dispose' | 'complete' | 'event';
type Listener = (entry: TrackEntry, event?: ClipMark) => void;
type Listeners = Partial<Record<ListenerKind, Listener | null>>;

/** A skeleton. Animations of several tracks add up. */
export class SpineView extends Figure {
  private shown: Spine | null = null;
  private look = '';
  /** Factor on the time of all tracks. */
  timeScale = 1;
  paused = false;
  readonly #tracks = new Map<number, TrackEntry>();
  readonly #listeners: Listeners = {};
  readonly #ofEntries = new WeakMap<TrackEntry, Listeners>();
  #hasHadEndListener = false;
  #rig: Rig | null = null;

  get spine(): Spine | null {
    return this.shown;
  }
  set spine(spine: Spine | null) {
    if (spine === this.shown) return;
    this.clearTracks();
    spine?.addRef();
    this.shown?.decRef();
    this.shown = spine;
    this.#rebuild();
  }

  /** "" is the skeleton's own look. A skin that the skeleton lacks changes nothing. */
  get skin(): string {
    return this.look;
  }
  set skin(skin: string) {
    // Without a skeleton the name is kept for the one to come.
    if (skin !== '' && this.shown && !this.shown.data.skins?.[skin]) return;
    this.look = skin;
    this.#rebuild();
  }

  /** Of the standing figure, in design units. */
  get height(): number {
    return this.shown?.data.size[1] ?? 0;
  }

  /** What plays on track 0; "" for nothing. */
  get animation(): string {
    return this.#tracks.get(0)?.animation ?? '';
  }

  current(track: number): TrackEntry | null {
    return this.#tracks.get(track) ?? null;
  }

  /** Null, and no change, when there is no animation of that name. */
  setAnimation(track: number, animation: string, loop = false): TrackEntry | null {
    const clip = this.shown?.data.clips[animation];
    if (!clip) return null;
    const before = this.#tracks.get(track);
    const entry = new TrackEntry(track, animation, clip, loop);
    this.#tracks.set(track, entry);
    if (before) this.#tell('interrupt', before);
    this.#tell('start', entry);
    if (before) this.#end(before);
    this.looksDifferent();
    return entry;
  }

  clearTrack(track: number): void {
    const entry = this.#tracks.get(track);
    if (!entry) return;
    this.#tracks.delete(track);
    this.#end(entry);
    this.looksDifferent();
  }

  /** The figure goes back to its rest with it. */
  clearTracks(): void {
    for (const track of [...this.#tracks.keys()]) this.clearTrack(track);
  }

  get parts(): readonly Part[] {
    if (!this.shown) return [];
    this.#rig ??= new Rig(this.shown, this.shown.data.skins?.[this.look]);
    this.#rig.pose(
      [...this.#tracks.values()].map(({ head }) => ({ clip: head.clip, time: head.time, weight: 1 })),
    );
    return this.#rig.parts;
  }

  override animate(dt: number): void {
    if (this.paused || this.node.ending) return;
    // A copy: what a listener starts has had no time yet.
    for (const entry of [...this.#tracks.values()]) {
      if (entry.head.ended || this.#tracks.get(entry.track) !== entry) continue;
      entry.head.advance(dt * this.timeScale, mark => {
        if (mark) this.#tell('event', entry, mark);
        else this.#tell('complete', entry);
        return this.#tracks.get(entry.track) === entry && !this.node.ending;
      });
      this.looksDifferent();
    }
  }

  override copied(): void {
    this.shown?.addRef();
  }

  override dispose(): void {
    this.shown?.decRef();
    this.shown = null;
  }

  // One listener of each kind for the whole skeleton, and one for each entry, called after it. Null takes it away.

  setStartListener(listener: Listener | null): void {
    this.#listeners.start = listener;
  }
  setInterruptListener(listener: Listener | null): void {
    this.#listeners.interrupt = listener;
  }
  setEndListener(listener: Listener | null): void {
    this.#hasHadEndListener = true;
    this.#listeners.end = listener;
  }
  setDisposeListener(listener: Listener | null): void {
    this.#listeners.dispose = listener;
  }
  setCompleteListener(listener: Listener | null): void {
    this.#listeners.complete = listener;
  }
  setEventListener(listener: Listener | null): void {
    this.#listeners.event = listener;
  }

  setTrackStartListener(entry: TrackEntry, listener: Listener | null): void {
    this.#listenersOf(entry).start = listener;
  }
  setTrackInterruptListener(entry: TrackEntry, listener: Listener | null): void {
    this.#listenersOf(entry).interrupt = listener;
  }
  setTrackEndListener(entry: TrackEntry, listener: Listener | null): void {
    this.#hasHadEndListener = true;
    this.#listenersOf(entry).end = listener;
  }
  setTrackDisposeListener(entry: TrackEntry, listener: Listener | null): void {
    this.#listenersOf(entry).dispose = listener;
  }
  setTrackCompleteListener(entry: TrackEntry, listener: Listener | null): void {
    this.#listenersOf(entry).complete = listener;
  }
  setTrackEventListener(entry: TrackEntry, listener: Listener | null): void {
    this.#listenersOf(entry).event = listener;
  }

  #listenersOf(entry: TrackEntry): Listeners {
    let listeners = this.#ofEntries.get(entry);
    if (!listeners) {
      listeners = {};
      this.#ofEntries.set(entry, listeners);
    }
    return listeners;
  }

  #end(entry: TrackEntry): void {
    this.#tell('end', entry);
    this.#tell('dispose', entry);
  }

  #tell(kind: ListenerKind, entry: TrackEntry, event?: ClipMark): void {
    const general = this.#listeners[kind];
    const own = this.#ofEntries.get(entry)?.[kind];
    // Once ends are listened to, an entry's own listeners go with its end.
    if (kind === 'end' && this.#hasHadEndListener) this.#ofEntries.delete(entry);
    if (general) guarded(`spine ${kind}`, general, entry, event);
    if (own) guarded(`spine ${kind}`, own, entry, event);
  }

  #rebuild(): void {
    this.#rig = null;
    this.looksDifferent();
  }
}
