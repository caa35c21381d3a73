import type { Component } from '#engine/component';
import { reportError } from '#engine/errors';
import { overallEventTarget } from './overall-event-target';
import { RedPointType } from './public-def/red-points';
import { all, Slot } from './slots/slot';

/**
 * Whether something waits for the player. It is asked often and answers at once, from what is known here: it sends no
 * requests. A few entrances beside the hero show an arrow, `up`, when something can be raised and nothing else.
 */
export type Dot = () => boolean | 'up' | undefined;

/** Several features can have something behind one function, such as all that stands in the home park. */
export const dots = new Slot<Dot[], Readonly<Record<number, Dot>>>(all);

/** What waits behind a function. */
export const dotOf = (functionId: number): boolean | 'up' =>
  strongest((dots.get(functionId) ?? []).map(answerOf));

/** Something to take comes before something to raise. */
export const strongest = (answers: readonly ReturnType<Dot>[]): boolean | 'up' =>
  answers.includes(true) || (answers.includes('up') && 'up');

export const hasDot = (functionId: number): boolean => dotOf(functionId) !== false;

/** One feature in trouble must not leave the dots of the others as they were. */
export function answerOf(dot: Dot): ReturnType<Dot> {
  try {
    return dot();
  } catch (error) {
    reportError(error, 'red point');
    return false;
  }
}

/** Says that dots of these kinds may have changed; `homeEnter` stands for any. */
export function tellRed(...types: RedPointType[]): void {
  for (const type of types) overallEventTarget.emit('UpdateRedPoint', { type });
}

/** Says whether something waits in an activity, whose button follows. */
export function tellActivityRed(actId: number, red: boolean): void {
  overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.activity, actId, red });
}

/**
 * Calls in the next frame after such news, once for all of a frame. They come every few seconds: an update that does more
 * than to draw dots names its `types`, and hears only news of these. The owner takes its listeners off when it ends.
 */
export function watchDots(owner: Component, update: () => void, types?: readonly RedPointType[]): void {
  const hear = ({ type }: { id?: number; type?: RedPointType }) => {
    if (!types || (type && types.includes(type))) owner.scheduleOnce(update);
  };
  overallEventTarget.on('UpdateRedPoint', hear, owner);
  overallEventTarget.on('RED_HOMEVIEW_OTHER', hear, owner);
}
