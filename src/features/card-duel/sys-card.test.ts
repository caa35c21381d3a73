/*
 * Checks the texts of card events, the names of opponents without a record, and the points that
 * raised gives for each type of event.
 */
import { expect, it, test } from 'vitest';
import { type CardEventRow, raised } from './rows';
import { SysCard } from './sys-card';

const events: CardEventRow[] = [
  { id: 1, type: 1, effect: [1, 2] },
  { id: 2, type: 2, effect: [4, 3] },
  { id: 3, type: 3, effect: [5, 1] },
  { id: 4, type: 4, effect: [7, 3] },
  { id: 5, type: 5, effect: [3, 4] },
];
const sysCard = new SysCard({ activityGenericGameCardEventRef: events });

it.each([
  [1, '每有1张[虎]卡牌，[虎]卡牌点数+[2]'],
  [2, '手牌数少于[4]时，全点数+[3]'],
  [3, '手牌数少于[5]时，每少1张则全点数+[1]'],
  [4, '[红]卡牌点数+[3]'],
  [5, '[鸟]卡牌点数+[4]'],
  [9, ''],
])('event %i reads "%s"', (id, text) => {
  // Zero rounds leave out the remainder. For the unknown id 9 text is empty, and text && keeps the
  // expected value empty too.
  expect(sysCard.getEventDes(id, 0)).toBe(text);
  expect(sysCard.getEventDes(id, 2)).toBe(text && `${text}，剩余[2]回合`);
  const rich = text.replaceAll('[', '<color=#EEEE2B>').replaceAll(']', '</color>');
  expect(sysCard.getEventRichDes(id, 2)).toBe(text && `${rich}(剩余<color=#EEEE2B>2</color>回合)`);
});

test('opponents without a record have a name', () => {
  expect(sysCard.randomName(1)).toBe('练习人机');
  // The name is random, so one draw would prove little.
  for (let i = 0; i < 50; i++) expect(sysCard.randomName(3)).toMatch(/^勇者[A-Za-z0-9]{6}$/);
});

test('an event raises the cards that it names, by the hand in which they are', () => {
  const tiger = { type: 1, quality: 7, dot: 5 };
  const bird = { type: 3, quality: 6, dot: 4 };
  const hand = [tiger, tiger, bird];
  const points = (card: typeof tiger) => events.map(event => raised(card, hand, event));
  // In order: two tigers give 5 + 2 * 2, three cards are fewer than four for 5 + 3, two missing
  // from five give 5 + 2, quality 7 gives 5 + 3, and the bird event adds nothing.
  expect(points(tiger)).toEqual([9, 8, 7, 8, 5]);
  expect(points(bird)).toEqual([4, 7, 6, 4, 8]);
  expect(raised(tiger, hand, undefined)).toBe(5);
});
