/*
 * Drives views through showing, covering, closing and destroying above a home view, and checks the
 * exact order in which they report it. View callbacks and global events write into one shared log,
 * and reading the log empties it, so an expectation sees only what happened since the last
 * reading. Each test starts with a fresh scene and an empty log.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Node } from '#engine/node';
import { registerComponents } from '#engine/registry';
import { overallEventTarget } from '#state/overall-event-target';
import { frames, nodeIn, uiScene } from '#tests/ui-scene';
import { GuideOverlay } from './slots';
import type { ViewManage } from './view-manage';
import { ViewEvent, ViewObject } from './view-object';

class KeptView extends ViewObject {
  override isInstance(): boolean {
    return true;
  }
}
registerComponents({ KeptView });

const log: string[] = [];
const took = () => log.splice(0).join(' ');
let manager: ViewManage;

beforeEach(() => {
  manager = uiScene();
  // Counts as one child of layer 0: `close` sends `BackHome` once no more than that one is left
  // there.
  const home = nodeIn(manager.layer0, 'homeView').addComponent(ViewObject);
  home.viewManage = manager;
  log.length = 0;
  for (const type of ['UpdateGuide', 'BackHome'] as const) {
    // The event target outlives a test; without this, listeners of earlier tests would log the
    // same event again.
    overallEventTarget.off(type);
    overallEventTarget.on(type, () => log.push(type));
  }
  for (const type of ['ViewObjectShow', 'ViewObjectClose'] as const) {
    overallEventTarget.off(type);
    overallEventTarget.on(type, name => log.push(`${type}:${name}`));
  }
});

function make(name: string, type: new () => ViewObject = ViewObject): ViewObject {
  const view = new Node(name).addComponent(type);
  view.viewManage = manager;
  view.setEventCallback(event => log.push(`${name}:${event === ViewEvent.open ? 'open' : 'close'}`));
  return view;
}

const placed = () => manager.layer0.children.map(({ name }) => name).join(' ');

test('a view tells that it opens and closes; only the last one over the home view leads back to it', async () => {
  const [a, b] = [make('a'), make('b')];
  a.show();
  b.show();
  expect([took(), placed()]).toEqual(['a:open ViewObjectShow:a b:open ViewObjectShow:b', 'homeView a b']);
  // Leaves `homeView` and `a`, two children, so neither `UpdateGuide` nor `BackHome` is sent.
  b.close();
  expect(took()).toBe('b:close ViewObjectClose:b');
  a.close();
  expect(took()).toBe('a:close UpdateGuide BackHome ViewObjectClose:a');
  // Already ending after the first `close`, so this one returns before it tells anything.
  a.close();
  await frames(1);
  a.close();
  a.hide();
  expect([took(), a.valid]).toEqual(['', false]);
});

test('a view shown over another takes its place and gives it back where it was', () => {
  const [a, b] = [make('a'), make('b')];
  a.show(null, 1);
  took();
  b.show(a);
  expect([took(), placed(), a.node.parent]).toEqual(['a:close b:open ViewObjectShow:b', 'homeView b', null]);
  // `hide` puts `a` back before `b` tells of its closing. `a` returns to layer 1, so layer 0 holds
  // just the home view and `BackHome` follows.
  b.close();
  expect(took()).toBe('a:open b:close UpdateGuide BackHome ViewObjectClose:b');
  expect(a.node.parent).toBe(manager.layer1);
});

test('an instance view outlives its closing; a view without a place is freed and tells nothing', async () => {
  const kept = make('kept', KeptView);
  kept.show();
  kept.close();
  await frames(2);
  expect([kept.valid, kept.node.parent]).toEqual([true, null]);
  took();
  kept.show();
  expect(took()).toBe('kept:open ViewObjectShow:kept');
  const lost = make('lost');
  // `pushView` finds no place on layer 7: the instance is merely taken from its parent, the other
  // view destroyed.
  kept.show(null, 7);
  lost.show(null, 7);
  await frames(1);
  expect([took(), kept.valid, lost.valid, kept.node.parent]).toEqual(['', true, false, null]);
});

test('hiding a view ends the guide step that points at it', () => {
  class Guide extends GuideOverlay {
    override close(): void {
      this.isGuide = false;
    }
  }
  const guide = nodeIn(manager.node, 'guide').addComponent(Guide);
  manager.guideMask = guide;
  guide.isGuide = true;
  const view = make('a');
  view.show();
  // `close` goes through `hide`, which ends a guide only if it is active and not waiting.
  view.close();
  expect(guide.isGuide).toBe(false);
});

test('destroying all takes the covered ones too', async () => {
  const [a, b] = [make('a'), make('b')];
  a.show();
  b.show(a);
  took();
  // Goes down the `prev` chain first, so `a` tells before `b`. It bypasses `close`, hence no
  // `ViewObjectClose`.
  b.__distroyAll();
  await frames(1);
  expect([took(), a.valid, b.valid, placed()]).toEqual(['a:close b:close', false, false, 'homeView']);
});

test('a listener that fails does not keep a view from closing', async () => {
  const view = make('a');
  view.show();
  view.setEventCallback(() => {
    throw new Error('of the listener');
  });
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  // The callback runs inside `hide`, before the node is destroyed; an error that got through would
  // leave the view alive.
  view.close();
  expect(errors).toHaveBeenCalledOnce();
  errors.mockRestore();
  await frames(1);
  expect(view.valid).toBe(false);
});
