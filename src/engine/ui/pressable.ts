import { Component } from '../component';
import { game } from '../game';
import type { Node } from '../node';
import { scheduler } from '../scheduler';
import { screen } from '../screen';
import type { TouchEvent } from '../touch';
import type { Vec2, Vec3 } from '../vec3';

/** What handlers of buttons and toggles get: the button's node and the place of the finger. */
export interface ClickEvent extends Readonly<Vec2> {
  readonly target: Node;
}

declare module '../node' {
  interface NodeEvents {
    /** A button or toggle has been tapped; comes after its own handlers. */
    click: [event: ClickEvent];
  }
}

const PRESSED_SCALE = 0.94;
/** How fast the look follows the finger: after 1 / 30 s a third of the way is left. */
const SPEED = 30;

/** After so many seconds a button turns pale, to show that what it has been tapped for is still on its way. */
const PATIENCE = 0.4;
/** Seconds between two looks whether it still is. */
const LOOK = 0.1;
/** What is left of its opacity meanwhile. */
const PALE = 0.5;

/** How a pressed node is drawn: smaller by a factor than it is at rest. */
interface PressedLook {
  factor: number;
  rest: Vec3;
  shown: Vec3;
}

/**
 * Gives way under the finger, and is clicked when the finger is lifted over it. While the promise of a handler runs,
 * further taps do nothing: an `async` handler asks the server once, however often the player taps.
 */
export abstract class Pressable extends Component {
  /** When false, it still keeps touches from what lies underneath. */
  interactable = true;
  /** While an answer is on its way that a tap has asked for. */
  protected readonly turnsPale: boolean = true;
  #pressed = false;
  #lastClick = -1;
  /** Handlers whose promises still run. */
  #running = 0;
  #look: PressedLook | null = null;
  /** Opacities while it is pale: its own, and the one it has now. */
  #pale: { rest: number; shown: number } | null = null;

  /** Runs the handlers and gives their results. */
  protected abstract clicked(event: ClickEvent): unknown[];

  override onEnable(): void {
    this.node.on('touch-start', this.#start);
    this.node.on('touch-end', this.#end);
    this.node.on('touch-cancel', this.#cancel);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#start);
    this.node.off('touch-end', this.#end);
    this.node.off('touch-cancel', this.#cancel);
    this.#pressed = false;
    this.#showAtRest();
    this.#endLook();
  }

  protected touchStarted(_event: TouchEvent): void {
    if (!this.interactable) return;
    this.#pressed = true;
    this.schedule(this.#ease, 0);
  }

  #start = (event: TouchEvent): void => {
    if (!this.#holdsOther(event.target)) this.touchStarted(event);
  };

  #end = (event: TouchEvent): void => {
    if (!this.#pressed) return;
    this.#pressed = false;
    if (!this.interactable || this.#running > 0 || this.#lastClick === game.frame) return;
    this.#lastClick = game.frame;
    game.lastTap = game.frame;
    // Handlers may copy or scale the node.
    this.#showAtRest();
    const click = { target: this.node, x: event.x, y: event.y };
    for (const result of this.clicked(click)) if (result instanceof Promise) this.#waitFor(result);
    this.node.emit('click', click);
    if (this.turnsPale) this.schedule(this.#showWait, LOOK, undefined, PATIENCE);
  };

  #waitFor(handler: Promise<unknown>): void {
    const free = () => {
      this.#running--;
    };
    this.#running++;
    handler.then(free, free);
  }

  /** A handler may ask several things, one after the other, and may also wait until a window has been closed. */
  #showWait = (): void => {
    const isRunning = this.#running > 0;
    const isAwaited = game.awaitsAnswer(isRunning ? undefined : this.#lastClick);
    // Whoever taps on a ground or a map taps something on it.
    this.#fade(isAwaited && this.node.width < screen.visibleWidth);
    if (!isRunning && !isAwaited) this.unschedule(this.#showWait);
  };

  #fade(isPale: boolean): void {
    const { node } = this;
    if (isPale && !this.#pale) {
      const rest = node.opacity;
      node.opacity = rest * PALE;
      this.#pale = { rest, shown: node.opacity };
    } else if (!isPale && this.#pale) {
      // Once other code has changed it, that counts.
      if (node.opacity === this.#pale.shown) node.opacity = this.#pale.rest;
      this.#pale = null;
    }
  }

  #cancel = (): void => {
    this.#pressed = false;
  };

  /** A button on a row that is itself one has its touches alone. */
  #holdsOther(target: Node): boolean {
    for (let node: Node | null = target; node && node !== this.node; node = node.parent) {
      if (node.getComponent(Pressable)?.enabled) return true;
    }
    return false;
  }

  #ease = (): void => {
    const { node } = this;
    this.#look ??= { factor: 1, rest: node.scale, shown: node.scale };
    const look = this.#look;
    const goal = this.#pressed ? PRESSED_SCALE : 1;
    look.factor += (goal - look.factor) * (1 - Math.exp(-SPEED * scheduler.dt));
    if (!this.#pressed && look.factor > 0.998) this.#showAtRest();
    if (!this.#ownsScale(look) || (!this.#pressed && look.factor > 0.998)) {
      this.#endLook();
      return;
    }
    node.setScale(look.rest.x * look.factor, look.rest.y * look.factor, look.rest.z);
    look.shown = node.scale;
  };

  #showAtRest(): void {
    const look = this.#look;
    if (!look || !this.#ownsScale(look)) return;
    this.node.scale = look.rest;
    look.shown = look.rest;
  }

  /** False once other code has scaled the node: then its scale counts. */
  #ownsScale({ shown }: PressedLook): boolean {
    return this.node.scaleX === shown.x && this.node.scaleY === shown.y;
  }

  #endLook(): void {
    this.unschedule(this.#ease);
    this.#look = null;
  }
}
