import { Component } from '../component';
import { Node, type NodeEvents } from '../node';
import { ref } from '../refs';
import { scheduler } from '../scheduler';
import { hitNodes, type TouchEvent } from '../touch';
import type { Vec2 } from '../vec3';
import { arrangeNow } from './arrange';
import { ScrollAxis } from './scroll-axis';

declare module '../node' {
  interface NodeEvents {
    /** The content has moved. */
    scrolling: [];
    /** An edge has been reached, or pulled at once more. Jumps from code do not count. */
    'scroll-to-top': [];
    'scroll-to-bottom': [];
    'scroll-to-left': [];
    'scroll-to-right': [];
  }
}

type EdgeEvent = Extract<keyof NodeEvents, `scroll-to-${string}`>;

/** Design units that a finger moves before it scrolls and no longer presses what it lies on. */
const DRAG_THRESHOLD = 10;
/** A touch on content that is faster than this only stops it. Units per second. */
const CATCH_SPEED = 100;

/** A scroll from code on its way; the goal is asked for each time, because the content may grow. */
interface Journey {
  from: Vec2;
  goal: () => Partial<Vec2>;
  time: number;
  seconds: number;
}

/** The finger that drags: where it was, and how far the content had been pulled then. */
interface Grip {
  id: number;
  at: Vec2;
  pulled: Vec2;
}

/**
 * Moves its content, larger than the node that holds it, under the finger. The content glides on when the finger has
 * left, and swings back from beyond its edges. Offsets count from the upper left corner, right and down. The content may
 * also be moved by others; it keeps its upper left corner when it grows.
 */
export class ScrollView extends Component {
  content = ref(Node);
  horizontal = false;
  vertical = true;
  /** Content that is lower than the view stands in the middle, not at the top. */
  centred = false;

  #x = new ScrollAxis();
  #y = new ScrollAxis();
  /** Position of the content at offset 0. */
  #origin: Vec2 | null = null;
  #fingers = new Set<number>();
  #grip: Grip | null = null;
  #dragging = false;
  #journey: Journey | null = null;
  #lastOffset: Vec2 = { x: 0, y: 0 };
  /** Frames since the content last moved by itself or by code. */
  #stillFrames = Number.POSITIVE_INFINITY;
  /** Edges that have been told of and not left since. */
  #told = new Set<EdgeEvent>();

  /** The player is dragging. */
  isScrolling(): boolean {
    return this.#dragging;
  }

  /** The content moves by itself, or code has moved it in this frame. */
  isAutoScrolling(): boolean {
    return !this.#dragging && this.#stillFrames < 2;
  }

  get offset(): Vec2 {
    this.#measure();
    return { x: this.#x.offset, y: this.#y.offset };
  }

  /** Offset at the lower right end; 0 where the content fits. */
  get maxOffset(): Vec2 {
    this.#measure();
    return { x: this.#x.max, y: this.#y.max };
  }

  scrollToTop(seconds = 0): void {
    this.#travel(() => ({ y: 0 }), seconds);
  }

  scrollToBottom(seconds = 0): void {
    this.#travel(() => ({ y: this.#y.max }), seconds);
  }

  scrollToLeft(seconds = 0): void {
    this.#travel(() => ({ x: 0 }), seconds);
  }

  scrollToRight(seconds = 0): void {
    this.#travel(() => ({ x: this.#x.max }), seconds);
  }

  scrollToOffset(offset: Readonly<Vec2>, seconds = 0): void {
    this.#travel(() => offset, seconds);
  }

  /** 0 is left, 1 right. */
  scrollToPercentHorizontal(percent: number, seconds = 0): void {
    this.#travel(() => ({ x: percent * this.#x.max }), seconds);
  }

  /** 0 is the bottom, 1 the top. */
  scrollToPercentVertical(percent: number, seconds = 0): void {
    this.#travel(() => ({ y: (1 - percent) * this.#y.max }), seconds);
  }

  /** With a wheel, which counts as dragging. False when there is nothing to scroll that way. */
  push({ x, y }: Readonly<Vec2>): boolean {
    this.#measure();
    const movesX = this.horizontal && this.#x.max > 0 && x !== 0;
    const movesY = this.vertical && this.#y.max > 0 && y !== 0;
    if (!this.enabled || this.#dragging || !(movesX || movesY)) return false;
    this.stopAutoScroll();
    const from = { x: this.#x.offset, y: this.#y.offset };
    const to = { x: from.x + (movesX ? x : 0), y: from.y + (movesY ? y : 0) };
    this.#x.offset = to.x;
    this.#y.offset = to.y;
    this.#x.offset = this.#x.nearest;
    this.#y.offset = this.#y.nearest;
    this.#dragging = true;
    this.#place();
    this.#dragging = false;
    this.#tellEdges(from, to);
    this.#run();
    return true;
  }

  /** Scales the content; what lies in the middle of the view stays there as far as the edges allow. */
  zoom(scale: number): void {
    this.#measure();
    const { content } = this;
    const growth = scale / content.scaleX;
    const offsetOf = ({ offset, room }: ScrollAxis) => (offset + room / 2) * growth - room / 2;
    const offset = { x: offsetOf(this.#x), y: offsetOf(this.#y) };
    content.setScale(scale);
    this.scrollToOffset(offset);
  }

  stopAutoScroll(): void {
    this.#journey = null;
    this.#x.stop();
    this.#y.stop();
  }

  override onEnable(): void {
    this.node.on('touch-first', this.#touch);
    this.content.on('size-changed', this.#fit);
    this.#view.on('size-changed', this.#fit);
    this.#fit();
  }

  override onDisable(): void {
    this.node.off('touch-first', this.#touch);
    this.content.off('size-changed', this.#fit);
    this.#view.off('size-changed', this.#fit);
    this.#fingers.clear();
    this.#grip = null;
    this.#dragging = false;
    this.stopAutoScroll();
    this.#halt();
    if (this.content.valid) this.#fit();
  }

  /** The node that the content is seen through. */
  get #view(): Node {
    return this.content.parent ?? this.node;
  }

  // Place

  /** Reads the sizes and the content's place, which others may have changed. */
  #measure(): void {
    const { content } = this;
    const view = this.#view;
    const width = content.width * Math.abs(content.scaleX);
    const height = content.height * Math.abs(content.scaleY);
    this.#x.room = view.width;
    this.#y.room = view.height;
    this.#x.max = Math.max(0, width - view.width);
    this.#y.max = Math.max(0, height - view.height);
    const above = this.centred ? Math.max(0, view.height - height) / 2 : 0;
    this.#origin = {
      x: content.anchorX * width - view.anchorX * view.width,
      y: (1 - view.anchorY) * view.height - (1 - content.anchorY) * height - above,
    };
    this.#x.setOffset(this.#origin.x - content.x);
    this.#y.setOffset(content.y - this.#origin.y);
  }

  /** Puts the content where the offsets say; a direction that does not scroll stays as it is. */
  #place(): void {
    const { content } = this;
    const { x, y } = content;
    const origin = this.#origin ?? content;
    content.setPosition(
      this.horizontal || this.#x.max > 0 ? origin.x - this.#x.offset : x,
      this.vertical || this.#y.max > 0 ? origin.y + this.#y.offset : y,
    );
    if (content.x !== x || content.y !== y) this.node.emit('scrolling');
  }

  /** After a change of size the same corner of the content shows, as far as there is content. */
  #fit = (): void => {
    const before = this.#origin;
    const { x, y } = this.content;
    this.#measure();
    if (before) {
      this.#x.offset = before.x - x;
      this.#y.offset = y - before.y;
    }
    if (!this.#dragging && this.#stillFrames > 1) {
      this.#x.offset = this.#x.nearest;
      this.#y.offset = this.#y.nearest;
    }
    this.#place();
  };

  // Touch

  #touch = (event: TouchEvent): void => {
    if (event.phase === 'start') this.#touchStarted(event);
    else if (event.phase === 'move') this.#touchMoved(event);
    else this.#touchEnded(event);
  };

  #touchStarted(event: TouchEvent): void {
    this.#fingers.add(event.id);
    // Two fingers zoom; they neither scroll nor press what they lie on.
    if (this.#fingers.size > 1) {
      this.#release();
      this.stopAutoScroll();
      event.takeOver(this.node);
      return;
    }
    const caught = Math.max(Math.abs(this.#x.speed), Math.abs(this.#y.speed)) > CATCH_SPEED;
    this.#x.stop();
    this.#y.stop();
    this.#told.clear();
    this.#hold(event);
    if (caught) event.takeOver(this.node);
  }

  #touchMoved(event: TouchEvent): void {
    if (this.#fingers.size > 1) {
      event.takeOver(this.node);
      return;
    }
    if (this.#grip?.id !== event.id) return;
    if (!this.#dragging) {
      if (event.taken || !this.#follows(event) || this.#innerFollows(event)) return;
      event.takeOver(this.node);
      this.#journey = null;
      this.#dragging = true;
      this.#hold(event);
      this.#run();
      return;
    }
    this.#drag(event, this.#grip);
  }

  #touchEnded(event: TouchEvent): void {
    this.#fingers.delete(event.id);
    if (this.#grip?.id === event.id) this.#release();
  }

  #hold(event: TouchEvent): void {
    this.#measure();
    const { x, y } = event.placeIn(this.#view);
    this.#grip = { id: event.id, at: { x, y }, pulled: { x: this.#x.pulled, y: this.#y.pulled } };
    this.#lastOffset = { x: this.#x.offset, y: this.#y.offset };
  }

  #drag(event: TouchEvent, { at, pulled }: Grip): void {
    this.#measure();
    const { x, y } = event.placeIn(this.#view);
    const from = { x: this.#x.offset, y: this.#y.offset };
    const to = { x: pulled.x + at.x - x, y: pulled.y + y - at.y };
    if (this.horizontal) this.#x.pullTo(to.x);
    if (this.vertical) this.#y.pullTo(to.y);
    this.#place();
    this.#tellEdges(from, to);
  }

  #release(): void {
    this.#grip = null;
    if (!this.#dragging) return;
    this.#dragging = false;
    this.#stillFrames = 0;
    // A flick may be over before a frame has seen it.
    if (this.#x.speed === 0 && this.#y.speed === 0) this.#sample(1 / 60);
  }

  #follows({ x, y, startX, startY }: TouchEvent): boolean {
    return (
      (this.horizontal && Math.abs(x - startX) > DRAG_THRESHOLD) ||
      (this.vertical && Math.abs(y - startY) > DRAG_THRESHOLD)
    );
  }

  /** A scroll view within this one comes first where it has something to scroll. */
  #innerFollows(event: TouchEvent): boolean {
    for (let node: Node | null = event.target; node && node !== this.node; node = node.parent) {
      const inner = node.getComponent(ScrollView);
      if (!inner?.enabled || !inner.#follows(event)) continue;
      const { x, y } = inner.maxOffset;
      if ((inner.horizontal && x > 0) || (inner.vertical && y > 0)) return true;
    }
    return false;
  }

  // Motion

  #travel(goal: () => Partial<Vec2>, seconds: number): void {
    arrangeNow(this.content);
    this.stopAutoScroll();
    this.#grip = null;
    this.#dragging = false;
    this.#measure();
    const from = { x: this.#x.offset, y: this.#y.offset };
    this.#journey = { from, goal, time: 0, seconds };
    this.#run();
    if (seconds <= 0) this.#advance(this.#journey, 0);
  }

  #run(): void {
    this.#stillFrames = 0;
    this.schedule(this.#step, 0);
  }

  #halt(): void {
    this.#stillFrames = Number.POSITIVE_INFINITY;
    this.unschedule(this.#step);
  }

  #step = (): void => {
    const { dt } = scheduler;
    this.#measure();
    if (this.#dragging) {
      this.#sample(dt);
      return;
    }
    if (this.#journey) {
      this.#advance(this.#journey, dt);
      this.#stillFrames = 0;
      return;
    }
    const from = { x: this.#x.offset, y: this.#y.offset };
    const movesX = this.horizontal && this.#x.glide(dt);
    const movesY = this.vertical && this.#y.glide(dt);
    this.#place();
    this.#tellEdges(from, { x: this.#x.offset, y: this.#y.offset });
    if (movesX || movesY) this.#stillFrames = 0;
    else if (++this.#stillFrames > 1) this.#halt();
  };

  #sample(dt: number): void {
    const last = this.#lastOffset;
    this.#x.sample(this.#x.offset - last.x, dt);
    this.#y.sample(this.#y.offset - last.y, dt);
    this.#lastOffset = { x: this.#x.offset, y: this.#y.offset };
  }

  #advance(journey: Journey, dt: number): void {
    const { from, goal, seconds } = journey;
    journey.time += dt;
    const left = seconds <= journey.time ? 0 : (1 - journey.time / seconds) ** 3;
    const { x = from.x, y = from.y } = goal();
    const start = { x: this.#x.offset, y: this.#y.offset };
    this.#x.offset = x;
    this.#y.offset = y;
    this.#x.offset = this.#x.nearest + (from.x - this.#x.nearest) * left;
    this.#y.offset = this.#y.nearest + (from.y - this.#y.nearest) * left;
    this.#place();
    if (left === 0) this.#journey = null;
    if (seconds > 0) this.#tellEdges(start, { x: this.#x.offset, y: this.#y.offset });
  }

  #tellEdges(from: Readonly<Vec2>, to: Readonly<Vec2>): void {
    if (this.horizontal) this.#tellEdge(this.#x.max, from.x, to.x, 'scroll-to-left', 'scroll-to-right');
    if (this.vertical) this.#tellEdge(this.#y.max, from.y, to.y, 'scroll-to-top', 'scroll-to-bottom');
  }

  #tellEdge(max: number, from: number, to: number, start: EdgeEvent, end: EdgeEvent): void {
    if (to > 0) this.#told.delete(start);
    if (to < max) this.#told.delete(end);
    // Swinging back from beyond one edge does not reach the other, even where both are the same.
    if (to < from && to <= 0 && from <= max) this.#tell(start);
    else if (to > from && to >= max && from >= 0) this.#tell(end);
  }

  #tell(edge: EdgeEvent): void {
    if (this.#told.has(edge)) return;
    this.#told.add(edge);
    this.node.emit(edge);
  }
}

/**
 * Moves what lies at a place of the screen, or else what that lies in, as far as it can be scrolled. A wheel turns up and
 * down alone: where nothing scrolls that way, it moves what scrolls sideways.
 */
export function scrollAt(place: Readonly<Vec2>, way: Readonly<Vec2>): void {
  const [target = null] = hitNodes(place);
  for (const push of [way, { x: way.y, y: 0 }]) {
    let node: Node | null = target;
    while (node && !node.getComponent(ScrollView)?.push(push)) node = node.parent;
    if (node) return;
  }
}
