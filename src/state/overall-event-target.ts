import { Emitter } from '#engine/emitter';
import type { EventPayloads } from './event-payloads';

/**
 * Carries news between parts that do not know each other. Listeners are called at once and in the order they came; a
 * listener is known by its function and its owner, and an owner takes its listeners off when it ends.
 */
class OverallEventTarget extends Emitter<EventPayloads> {
  /** `on` for an owner with many listeners. */
  onFor(owner: object): OverallEventTarget['on'] {
    return (type, listener) => this.on(type, listener, owner);
  }
}

export const overallEventTarget = new OverallEventTarget();
