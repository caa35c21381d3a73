import { beforeEach, expect, expectTypeOf, it, vi } from 'vitest';
import { onEngineError } from '#engine/errors';
import type { RedPointNotice } from './event-payloads';
import { overallEventTarget } from './overall-event-target';

beforeEach(() => {
  overallEventTarget.removeAll();
});

it('hands the payload to every listener, by owner', () => {
  const heard: string[] = [];
  class View {
    constructor(readonly name: string) {}
    refresh(change: { id: number }): void {
      heard.push(`${this.name} ${change.id}`);
    }
  }
  const [first, second] = [new View('first'), new View('second')];
  for (const view of [first, second]) overallEventTarget.on('BagItemChange', view.refresh, view);
  overallEventTarget.emit('BagItemChange', { id: 1003, num: 2 });
  overallEventTarget.off('BagItemChange', first.refresh, first);
  overallEventTarget.emit('BagItemChange', { id: 1004, num: 2 });
  expect(heard).toEqual(['first 1003', 'second 1003', 'second 1004']);
});

it('goes on past a listener that fails, and past listeners that come and go', () => {
  const failed = vi.fn();
  onEngineError(failed);
  const heard: string[] = [];
  const late = () => heard.push('late');
  const gone = () => heard.push('gone');
  overallEventTarget.on('LevelUp', () => {
    overallEventTarget.off('LevelUp', gone);
    overallEventTarget.on('LevelUp', late);
    throw new Error('broken view');
  });
  overallEventTarget.on('LevelUp', gone);
  overallEventTarget.on('LevelUp', () => heard.push('last'));
  overallEventTarget.emit('LevelUp');
  expect(heard).toEqual(['last']);
  expect(failed).toHaveBeenCalledOnce();
});

it('gives every event the type of its payload', () => {
  expectTypeOf(overallEventTarget.emit<'LevelUp'>).parameters.toEqualTypeOf<['LevelUp']>();
  expectTypeOf(overallEventTarget.emit<'UpdateRedPoint'>)
    .parameter(1)
    .toEqualTypeOf<RedPointNotice>();
});
