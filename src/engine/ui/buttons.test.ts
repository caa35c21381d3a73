/*
 * Plays touches on buttons, toggles and a slider in a small scene, and sets a progress bar from
 * code. Handlers and pages write to one shared log, which the checks read and empty, so the order
 * of its entries is the order of the calls. Each test starts with a new shop node in a new scene
 * and an empty log. Time passes only through `game.step`, so delays are counted in frames.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ClickBinding } from '../click-binding';
import { Component } from '../component';
import { onEngineError } from '../errors';
import { game } from '../game';
import { Node } from '../node';
import { registerComponents } from '../registry';
import { touches } from '../touch';
import { Button } from './button';
import type { ClickEvent } from './pressable';
import { ProgressBar } from './progress-bar';
import { Slider } from './slider';
import { Sprite } from './sprite';
import { Toggle, ToggleGroup } from './toggle';

const log: string[] = [];
/**
 * Empties the log as it reads it, so each check sees only what came since the last one.
 */
const took = () => log.splice(0).join(' ');

class Shop extends Component {
  /** Ends what has been ordered. */
  end: { done(): void; failed(): void } | null = null;
  /**
   * The promise stays open until a test calls `end`, which stands for an answer that takes its
   * time.
   */
  order() {
    log.push('order');
    return new Promise<void>((done, failed) => {
      this.end = { done, failed };
    });
  }
  buy(event: ClickEvent, data: string) {
    log.push(`buy ${event.target.name} ${data}`);
  }
  /** Where a player who may not go further stays. */
  left: Toggle | null = null;
  refuse() {
    this.left!.checked = true;
  }
  slid(slider: Slider) {
    log.push(`slid ${slider.progress}`);
  }
}
registerComponents({ Shop });

class Page extends Component {
  override onEnable() {
    log.push(`enter ${this.node.name}`);
  }
}

let shop: Node;

beforeEach(() => {
  shop = new Node('shop');
  shop.addComponent(Shop);
  game.loadScene('test').addChild(shop);
  log.length = 0;
});

/**
 * With the anchor in the middle, a control at 200 covers 150 to 250 across, so controls 200 apart
 * never share a tap.
 */
function control(x: number, name = 'control'): Node {
  const node = new Node(name);
  node.setPosition(x, 0);
  node.setSize(100, 50);
  shop.addChild(node);
  return node;
}

const binding = (data = '') => new ClickBinding(shop, 'Shop', 'buy', data);

/**
 * Steps one frame after the touch, so the next tap falls into a new frame.
 */
function tap(x: number): string {
  touches.start(1, x, 0);
  touches.end(1, x, 0);
  game.step(0.05);
  return took();
}

test('a tap runs the bindings as they are at that moment', () => {
  const button = control(0).addComponent(Button, { clicks: [binding('sword')] });
  button.node.on('click', event => log.push(`heard ${event.target.name}`));
  expect(tap(0)).toBe('buy control sword heard control');

  // The guide puts its own method between the tap and the handler, once.
  const live = shop.getComponent(Shop) as unknown as Record<string, unknown>;
  const guided = button.clicks[0]!;
  guided.method = 'guided';
  // Puts the old method name back before passing the click on, so the second tap goes straight to
  // `buy`.
  live.guided = (event: ClickEvent, data: string) => {
    guided.method = 'buy';
    log.push('guided');
    shop.getComponent(Shop)!.buy(event, data);
  };
  expect([tap(0), tap(0)]).toEqual([
    'guided buy control sword heard control',
    'buy control sword heard control',
  ]);

  button.interactable = false;
  expect(tap(0)).toBe('');
});

test('a second tap in the same frame does not count', () => {
  control(0).addComponent(Button, { clicks: [binding()] });
  // No step follows this touch, so the one in `tap` comes within the same frame.
  touches.start(1, 0, 0);
  touches.end(1, 0, 0);
  expect(tap(0)).toBe('buy control ');
  expect(tap(0)).toBe('buy control ');
});

test('a button stays closed while its handler runs, and comes free however that ends', async () => {
  const failed = vi.fn();
  onEngineError(failed);
  control(0).addComponent(Button, { clicks: [new ClickBinding(shop, 'Shop', 'order')] });
  const desk = shop.getComponent(Shop)!;
  for (const end of ['done', 'failed'] as const) {
    expect([tap(0), tap(0)]).toEqual(['order', '']);
    desk.end![end]();
    // Lets the reactions to the settled promise run before the next tap.
    await new Promise(setImmediate);
  }
  expect(tap(0)).toBe('order');
  // Of the two endings only the rejected one is reported, and its reason is undefined because
  // `failed` is called without one.
  expect(failed).toHaveBeenCalledExactlyOnceWith(undefined, 'Shop.order');
});

test('a button is pale while an answer takes long, unless others set its opacity', async () => {
  const node = control(0);
  node.opacity = 200;
  node.addComponent(Button, { clicks: [new ClickBinding(shop, 'Shop', 'order')] });
  // A request of the handler is under way, or one that the tap has sent.
  let [isAsking, isTapOpen] = [true, false];
  // Without an argument the question is about any request, with one about that of the tap.
  vi.spyOn(game, 'awaitsAnswer').mockImplementation(tap => (tap === undefined ? isAsking : isTapOpen));
  const after = (seconds: number) => {
    for (let i = 0; i < seconds * 20; i++) game.step(0.05);
    return node.opacity;
  };
  const end = async () => {
    shop.getComponent(Shop)!.end!.done();
    await new Promise(setImmediate);
    return after(0.2);
  };
  tap(0);
  // The entries run in order: 0.35 seconds after the touch, counting the frame in `tap`, the
  // opacity is still 200; at 0.55 it is half of that.
  expect([after(0.3), after(0.2), await end()]).toEqual([200, 100, 200]);
  isTapOpen = true;
  tap(0);
  // The handler has ended, but the open request of the tap keeps the button pale.
  expect([after(1), await end()]).toEqual([100, 100]);
  isTapOpen = false;
  expect(after(0.2)).toBe(200);
  tap(0);
  after(1);
  // The answer has come, and opens a window for which the handler waits.
  isAsking = false;
  expect(after(0.2)).toBe(200);
  isAsking = true;
  after(0.2);
  // Set while the button is pale, so the end of the handler must not bring 200 back over it.
  node.opacity = 0;
  expect(await end()).toBe(0);
});

test('a pressed button gives way and always comes back to its own scale', () => {
  const node = control(0);
  node.setScale(-2, 2);
  const button = node.addComponent(Button);
  const run = (frames: number) => {
    for (let i = 0; i < frames; i++) game.step(1 / 60);
    return Number(node.scaleX.toFixed(3));
  };
  const press = () => {
    touches.start(1, 0, 0);
    // 0.94 of the node's own -2, so the mirroring stays.
    expect(run(30)).toBe(-1.88);
  };
  const ends: (() => void)[] = [
    () => touches.end(1, 0, 0),
    () => touches.end(1, 500, 0),
    () => touches.cancel(1),
    () => {
      button.enabled = false;
      button.enabled = true;
    },
    () => {
      node.removeFromParent();
      shop.addChild(node);
    },
  ];
  for (const end of ends) {
    press();
    end();
    expect(run(30)).toBe(-2);
    // Disabling and removing the node leave the touch down; this frees it for the next press.
    touches.cancel(1);
  }
  press();
  // A scale set during the press counts as the node's own from then on.
  node.setScale(1.2);
  touches.end(1, 0, 0);
  expect(run(30)).toBe(1.2);
});

test('a button on a row that is one has its taps alone', () => {
  const row = control(0, 'row').addComponent(Button, { clicks: [binding()] });
  const node = new Node('inner');
  node.setSize(20, 20);
  row.node.addChild(node);
  const inner = node.addComponent(Button, { clicks: [binding()] });
  // The inner button covers -10 to 10, so a tap at 40 meets only the row.
  expect([tap(0), tap(40)]).toEqual(['buy inner ', 'buy row ']);
  inner.enabled = false;
  expect(tap(0)).toBe('buy row ');
});

test('toggles run handlers for the player only, and a group keeps one of them on', () => {
  const group = shop.addComponent(ToggleGroup);
  const toggles = ['low', 'high'].map((name, i) => {
    const node = control(i * 200, name);
    const checkmark = new Node();
    node.addChild(checkmark);
    return node.addComponent(Toggle, { checkmark, checks: [binding(name)] });
  });
  const shown = () => toggles.map(toggle => toggle.checked && toggle.checkmark!.active);
  expect(toggles[0]!.checkmark!.active).toBe(false);
  toggles[0]!.checked = true;
  expect([took(), shown()]).toEqual(['', [true, false]]);
  // The toggle that the group turns off runs no handler: `low` is missing from the log.
  expect([tap(200), shown()]).toEqual(['buy high high', [false, true]]);
  expect([tap(200), shown()]).toEqual(['', [false, true]]);
  group.allowAllOff = true;
  expect([tap(200), shown()]).toEqual(['buy high high', [false, false]]);
});

test('the page of a toggle shows once its handlers have run, unless they refuse', () => {
  const pages = new Node('pages');
  shop.addChild(pages);
  shop.addComponent(ToggleGroup, { pages });
  const [open, closed] = ['open', 'closed'].map((name, i) => {
    const page = new Node(name);
    page.active = false;
    pages.addChild(page);
    page.addComponent(Page);
    return control(i * 200, name).addComponent(Toggle);
  });
  open!.checked = true;
  expect(took()).toBe('enter open');
  shop.getComponent(Shop)!.left = open!;
  closed!.checks = [new ClickBinding(shop, 'Shop', 'refuse')];
  // The handler checks `open` again, so the other page is never enabled and logs nothing.
  expect([tap(200), open!.checked, pages.children[0]!.active]).toEqual(['', true, true]);
  closed!.checks = [binding()];
  expect([tap(200), pages.children[0]!.active]).toEqual(['buy closed  enter closed', false]);
});

test('a slider follows the finger within its track', () => {
  const handle = new Node();
  const node = control(0);
  node.addChild(handle);
  const slider = node.addComponent(Slider, { handle, slides: [new ClickBinding(shop, 'Shop', 'slid')] });
  slider.progress = 0.25;
  // On a track 100 wide, 0.25 lies at (0.25 - 0.5) * 100 = -25 from the middle.
  expect([handle.x, took()]).toEqual([-25, '']);
  touches.start(1, 0, 0);
  touches.move(1, 400, 0);
  touches.end(1, 400, 0);
  // The touch at 0 gives 0.5, the move to 400 stops at 1, and lifting the finger there adds no
  // entry.
  expect([handle.x, took()]).toEqual([50, 'slid 0.5 slid 1']);
});

test('a progress bar takes any number and shows 0 to 1', () => {
  const bar = control(0).addComponent(Sprite);
  const progress = shop.addComponent(ProgressBar, { bar });
  const cases: [number, number][] = [
    [0.5, 0.5],
    [3, 1],
    [-1, 0],
    [Number.NaN, 0],
  ];
  for (const [value, shown] of cases) {
    progress.progress = value;
    // `progress` gives back the number as it was set, even NaN; only the bar's fill is limited.
    expect([progress.progress, bar.fillAmount]).toEqual([value, shown]);
  }
});
