import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import type { Vec2 } from '#engine/vec3';

/** Seconds: until everything has its place, and for which a stick that was reset ignores the finger. */
const SETTLING = 0.1;

const NONE: Readonly<Vec2> = { x: 0, y: 0 };

/** Appears under the finger and tells in which direction it is drawn. */
export class JoyStick extends Component {
  /** Takes the touches, if not the stick's own node. */
  cNode = optional(Node);
  /** What the finger draws; it lies in what appears and disappears. */
  thumbnail = ref(Node);
  joyStickBg = ref(Node);
  /** How far it can be drawn. */
  radius = 130;
  /** Of length 1 while the finger draws. */
  virtualInput: Readonly<Vec2> = NONE;
  pause = false;
  hideInIdle = false;
  onControlCb: ((direction: Readonly<Vec2>) => void) | null = null;
  initJoyStickBgPosition: Readonly<Vec2> = NONE;

  override start(): void {
    this.scheduleOnce(this.#setUp, SETTLING);
  }

  #setUp = (): void => {
    const { hideInIdle, joyStickBg } = this;
    const node = this.cNode ?? this.node;
    node.on('touch-start', this.onTouchStart, this);
    node.on('touch-move', this.onTouchMove, this);
    node.on('touch-end', this.onTouchEnd, this);
    node.on('touch-cancel', this.onTouchEnd, this);
    this.initJoyStickBgPosition = joyStickBg.position;
    if (hideInIdle) this.#group.active = false;
  };

  get #group(): Node {
    return this.thumbnail.parent ?? this.node;
  }

  onTouchStart = (event: TouchEvent): void => {
    if (this.pause) return;
    const { x, y } = event.placeIn(this.joyStickBg.parent!);
    this.joyStickBg.setPosition(x, y);
    this.#group.active = true;
  };

  onTouchMove = (event: TouchEvent): void => {
    if (this.pause) return;
    const { x, y } = event.placeIn(this.joyStickBg);
    const length = Math.hypot(x, y);
    const share = length > 0 ? Math.min(length, this.radius) / length : 0;
    this.thumbnail.setPosition(x * share, y * share);
    this.virtualInput = length > 0 ? { x: x / length, y: y / length } : NONE;
    this.onControlCb?.(this.virtualInput);
  };

  /** Without an event it is a reset: `onControlCb` isn't told, and the finger has to touch anew. */
  onTouchEnd = (event?: TouchEvent): void => {
    if (this.pause) return;
    const { x, y } = this.initJoyStickBgPosition;
    this.thumbnail.setPosition(0, 0);
    this.virtualInput = NONE;
    this.joyStickBg.setPosition(x, y);
    this.#group.active = false;
    if (event) {
      this.onControlCb?.(NONE);
      return;
    }
    this.pause = true;
    this.scheduleOnce(() => {
      this.pause = false;
    }, SETTLING);
  };
}
