/*
 * Plays touches on a real scroll view to check that a pinch zooms about the middle of the window
 * and that a single finger still scrolls. The pinch value reaches the view through `touchScaleCB`,
 * which maps 0 to 1 onto scales 0.5 to 1.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { touches } from '#engine/touch';
import { ScrollView } from '#engine/ui/scroll-view';
import { GvgTouchScale } from './gvg-touch-scale';

/** A window of 300 x 200 around the origin over a map of 900 x 800. */
function map(): { view: ScrollView; pinch: GvgTouchScale } {
  const node = new Node('map');
  node.setSize(300, 200);
  const content = new Node('content');
  content.setSize(900, 800);
  node.addChild(content);
  game.loadScene('test').addChild(node);
  const view = node.addComponent(ScrollView, { content, horizontal: true });
  const pinch = node.addComponent(GvgTouchScale);
  pinch.touchScaleCB = value => view.zoom(0.5 + value / 2);
  game.step(0);
  return { view, pinch };
}

test('fingers that close zoom out about the middle, and one finger goes on scrolling both ways', () => {
  const { view, pinch } = map();
  view.scrollToOffset({ x: 300, y: 300 });
  touches.start(1, -50, 0);
  touches.start(2, 50, 0);
  touches.move(2, 0, 0);
  // Half as far apart as at the last event: its whole way counts.
  expect(pinch.currentScale).toBe(0);
  // The middle of the window lay over (450, 400) of the content. At half scale that is (225, 200),
  // less half the window (150, 100).
  expect([view.content.scaleX, view.offset]).toEqual([0.5, { x: 75, y: 100 }]);
  touches.move(2, 25, 0);
  expect(pinch.currentScale).toBeGreaterThan(0);
  touches.end(1, -50, 0);
  touches.end(2, 25, 0);
  view.zoom(1);
  const { x, y } = view.offset;
  touches.start(1, 0, 0);
  touches.move(1, -20, 20);
  touches.move(1, -50, 60);
  // Only the second move counts here: 30 to the left and 40 up.
  expect(view.offset).toEqual({ x: x + 30, y: y + 40 });
  touches.cancel(1);
});
