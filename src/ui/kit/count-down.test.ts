/*
 * Runs countdowns by stepping the scheduler by hand, with the seconds left kept in local
 * variables.
 */
import { expect, test } from 'vitest';
import { life } from '#engine/life';
import { Node } from '#engine/node';
import { scheduler } from '#engine/scheduler';
import { Label } from '#engine/ui/label';
import { countDown } from './count-down';

test('a countdown goes on each second, stays at 0 after the end, and stops with its label', () => {
  const label = new Node().addComponent(Label);
  let left = 86_401;
  let looks = 0;
  countDown(label, () => {
    looks++;
    return left;
  });
  const textAfter = (seconds: number) => {
    left -= seconds;
    scheduler.step(1);
    return label.text;
  };
  expect(label.text).toBe('活动倒计时：1天00:00:01');
  // 86401 less 1.5 is 86399.5, shown as 23:59:59; 90000 more would go below zero, so 0 is shown.
  expect([textAfter(1.5), textAfter(90_000)]).toEqual(['活动倒计时：23:59:59', '活动倒计时：00:00:00']);
  label.node.destroy();
  life.bury();
  scheduler.step(5);
  // One look at the start and one for each of the two steps; none once the label is gone.
  expect(looks).toBe(3);
});

test('at the end it says so once, and a row that serves another entry has one clock', () => {
  const label = new Node().addComponent(Label);
  const ends: string[] = [];
  const start = (name: string, seconds: number) => {
    let left = seconds;
    countDown(
      label,
      () => left--,
      rest => `${name} ${rest}`,
      () => ends.push(name),
    );
    return label.text;
  };
  expect([start('first', 2), start('second', 1)]).toEqual(['first 2', 'second 1']);
  for (let second = 0; second < 4; second++) scheduler.step(1);
  // The second clock took the place of the first, so the first never ends.
  expect([label.text, ends]).toEqual(['second 1', ['second']]);
  // With no time left the end runs within the call itself, and the label keeps its words.
  start('late', 0);
  expect([label.text, ends]).toEqual(['second 1', ['second', 'late']]);
});
