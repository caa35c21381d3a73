/*
 * Starts a timer when a touch begins and runs the long-press bindings, with the node, if it
 * expires before the touch ends or is cancelled. Either end stops the timer and runs the release
 * bindings with the event.
 */
import { ClickBinding } from '#engine/click-binding';
import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { TouchEvent } from '#engine/touch';

/** Tells when its node is pressed for long, and when it is let go. */
export class CommonLongClick extends Component {
  /** Seconds of pressing that count as long. */
  response = 1;
  longClickHandler: ClickBinding[] = [];
  /** After a short press too. */
  releaseHandler: ClickBinding[] = [];

  override onEnable(): void {
    this.node.on('touch-start', this.#pressed);
    this.node.on('touch-end', this.#released);
    this.node.on('touch-cancel', this.#released);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#pressed);
    this.node.off('touch-end', this.#released);
    this.node.off('touch-cancel', this.#released);
    // A node disabled in mid-press no longer hears the touch end, so the timer has to be stopped
    // here.
    this.unschedule(this.#fire);
  }

  addLongClick(target: Node, component: string, handler: string): void {
    this.longClickHandler.push(new ClickBinding(target, component, handler));
  }

  setResponse(seconds: number): void {
    this.response = seconds;
  }

  #pressed = (): void => this.scheduleOnce(this.#fire, this.response);

  #released = (event: TouchEvent): void => {
    this.unschedule(this.#fire);
    // Loops over a copy, so a handler may change the list while it runs.
    for (const handler of [...this.releaseHandler]) handler.run(event);
  };

  #fire = (): void => {
    for (const handler of [...this.longClickHandler]) handler.run(this.node);
  };
}
