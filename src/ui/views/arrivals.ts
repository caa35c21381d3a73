import type { Component } from '#engine/component';
import { gameApi } from '#startup/game-api';
import type { ViewObject } from './view-object';

/** Seconds that a view waits unseen. Slow networks need less; a lost answer would keep the player for much longer. */
const PATIENCE = 0.8;

/**
 * Lets the player see new views once all is there that they show: answers to what they ask for as they are filled and
 * start, and the pages that open within them.
 */
export class Arrivals {
  readonly #underWay = new Set<Promise<void>>();

  constructor(readonly timer: Component) {}

  /** A view is wanted. Call what this gives once the player sees it, or it won't come. */
  begin(): () => void {
    let end!: () => void;
    const isOver = new Promise<void>(resolve => {
      end = resolve;
    });
    this.#underWay.add(isOver);
    return () => {
      this.#underWay.delete(isOver);
      end();
    };
  }

  /** Runs once the player sees all views that have been wanted so far. */
  async whenSeen(then: () => void): Promise<void> {
    await Promise.all(this.#underWay);
    then();
  }

  /** Fills the view, which stays unseen until then. */
  async bringOut(view: ViewObject, fill: () => void): Promise<void> {
    const before = new Set(this.#underWay);
    const answers = gameApi.followRequests();
    view.isComing = true;
    view.node.opacity = 0;
    fill();
    // It starts in the next frame, later than timers run.
    for (let frame = 0; frame < 2; frame++)
      await new Promise<void>(next => this.timer.scheduleOnce(() => next()));
    const pages = [...this.#underWay].filter(opening => !before.has(opening));
    await this.#atMost(PATIENCE, Promise.all([answers(), ...pages]));
    if (view.valid) view.appear();
  }

  #atMost(seconds: number, awaited: Promise<unknown>): Promise<void> {
    return new Promise(resolve => {
      const end = () => {
        this.timer.unschedule(end);
        resolve();
      };
      this.timer.scheduleOnce(end, seconds);
      void awaited.then(end);
    });
  }
}
