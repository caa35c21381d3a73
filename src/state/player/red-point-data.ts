/*
 * Keeps the latest count for each red point type and announces every write, even of an unchanged
 * number.
 */
import type { PushOf } from '#messages/pushes';
import { overallEventTarget } from '../overall-event-target';
import type { RedPointType } from '../public-def/red-points';

declare module '../player-data' {
  interface PlayerData {
    redData: RedPointData;
  }
}

/** What waits for the player, counted by the server. */
export class RedPointData {
  #counts = new Map<number, number>();

  /**
   * A push with `typeToVal` ignores its single `type`. Without either, or with type 0, nothing
   * changes.
   */
  updateRedData({ typeToVal, type, value = 0 }: PushOf<'onRedPoint'>): void {
    if (typeToVal) for (const [key, count] of Object.entries(typeToVal)) this.updateRed(Number(key), count);
    else if (type) this.updateRed(type, value);
  }

  updateRed(type: number, num: number): void {
    // Stored before the event, so listeners that read back get the new count.
    this.#counts.set(type, num);
    overallEventTarget.emit('UpdateRedPoint', { type: type as RedPointType, num });
  }

  getRedDataByType(type: number): number {
    return this.#counts.get(type) ?? 0;
  }
}

export { RedPointType } from '../public-def/red-points';
