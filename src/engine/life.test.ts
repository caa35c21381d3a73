/*
 * Checks the life of nodes and components through whole frames: the order of hooks, delayed
 * destruction, timers, copies of prefabs and the conversion of places. Most tests attach `Probe`
 * components, whose hooks write their names into a shared log, then drive `game.step` and compare
 * what `took` drains from it. Since `took` empties the log, a bare call to it discards the hooks
 * of the preparation.
 */
import { beforeEach, expect, test } from 'vitest';
import { Component } from './component';
import { game } from './game';
import { life } from './life';
import { Node } from './node';
import { copyNode, instantiate, Prefab } from './prefab';
import { optional, ref, refs } from './refs';
import { registerComponents } from './registry';

const log: string[] = [];

class Probe extends Component {
  /**
   * Put before each entry to tell several probes apart; with an empty tag the bare hook name is
   * logged.
   */
  tag = '';
  #note(what: string) {
    log.push(this.tag ? `${this.tag}.${what}` : what);
  }
  override onLoad() {
    this.#note('load');
  }
  override onEnable() {
    this.#note('enable');
  }
  override start() {
    this.#note('start');
  }
  override update() {
    this.#note('update');
  }
  override lateUpdate() {
    this.#note('late');
  }
  override onDisable() {
    this.#note('disable');
  }
  override onDestroy() {
    this.#note('destroy');
  }
}

const took = () => log.splice(0).join(' ');

beforeEach(() => {
  // Ends the nodes of the previous test, whose last hooks may still write to the log; hence the
  // log is emptied afterwards.
  game.loadScene('test');
  log.length = 0;
});

test('hooks run once each, in the order that openers of views rely on', () => {
  const parent = new Node('parent');
  const child = new Node('child');
  parent.addComponent(Probe, { tag: 'a' });
  child.addComponent(Probe, { tag: 'b' });
  parent.addChild(child);
  expect(took()).toBe('');
  game.scene.addChild(parent);
  // Nothing runs outside the scene. On entry the whole subtree loads, parent first, before any of
  // it is enabled, so onEnable can count on loaded children. Start waits for the next step.
  expect(took()).toBe('a.load b.load a.enable b.enable');
  game.step(0.1);
  expect(took()).toBe('a.start b.start a.update b.update a.late b.late');
  child.active = false;
  parent.removeFromParent();
  game.step(0.1);
  expect(took()).toBe('b.disable a.disable');
  // The second entry only enables: load and start are not repeated, and the child stays silent
  // because it is inactive.
  game.scene.addChild(parent);
  parent.destroy();
  // Until the frame ends, a destroyed node stays valid and still knows its parent, although the
  // parent no longer lists it.
  expect([parent.valid, parent.parent, game.scene.children.length]).toEqual([true, game.scene, 0]);
  expect(took()).toBe('a.enable');
  game.step(0.1);
  // The ending node gets one more update. Then the child ends before its parent, without a
  // disable, as it was disabled already.
  expect(took()).toBe('a.update a.late b.destroy a.disable a.destroy');
  expect([parent.valid, child.valid]).toEqual([false, false]);
});

test('a component removed alone lasts to the end of the frame; one that never woke does not wake meanwhile', () => {
  const node = new Node();
  const awake = node.addComponent(Probe, { tag: 'awake' });
  game.scene.addChild(node);
  awake.destroy();
  const asleep = new Node().addComponent(Probe, { tag: 'asleep' });
  asleep.destroy();
  game.scene.addChild(asleep.node);
  // Both are still valid, but a copy made in the meantime leaves out the component that is ending.
  expect([awake.valid, asleep.valid, copyNode(awake.node).components]).toEqual([true, true, []]);
  game.step(0.1);
  // The first probe runs through all its hooks even though it was destroyed before its first
  // frame. The one that never loaded logs nothing, not even a destroy.
  expect(took()).toBe(
    'awake.load awake.enable awake.start awake.update awake.late awake.disable awake.destroy',
  );
  expect([awake, asleep].map(({ valid, node }) => [valid, node.valid, node.components.length])).toEqual([
    [false, true, 0],
    [false, true, 0],
  ]);
});

test('hooks may change the tree: nothing has two turns in a frame, nor outlives its node', () => {
  const node = new Node();
  const restless = node.addComponent(Probe, { tag: 'restless' });
  game.scene.addChild(node);
  game.step(0.1);
  took();
  const { updatingCount } = life;
  // Switching off and on inside its own update could queue the component again; a second "turn" in
  // the log would show it.
  restless.update = () => {
    log.push('turn');
    restless.enabled = false;
    restless.enabled = true;
  };
  game.step(0.1);
  expect(took()).toBe('turn restless.disable restless.enable restless.late');
  // Tries to come back to life while it is being buried, and adds a newcomer to the dying node.
  restless.onDisable = () => {
    restless.enabled = false;
    restless.enabled = true;
    node.addComponent(Probe, { tag: 'late comer' });
  };
  node.destroy();
  game.step(0.1);
  // Falls by 2 from a count taken with only `restless` on the node, so neither its revival nor the
  // late comer is left behind.
  expect(life.updatingCount).toBe(updatingCount - 2);
});

test('"next frame" is the frame after, also from within a timer, in the order asked', () => {
  // The node never enters the scene, and its timers run nevertheless.
  const probe = new Node().addComponent(Probe);
  const first = () => {
    log.push('first');
    // Asked for while the timers are being run, so it has to wait for the following step instead
    // of joining this one.
    probe.scheduleOnce(() => log.push('inner'));
  };
  probe.scheduleOnce(first);
  probe.scheduleOnce(() => log.push('second'));
  game.step(0.02);
  expect(took()).toBe('first second');
  game.step(0.02);
  expect(took()).toBe('inner');
});

test('a repeating timer runs while its node is inactive, is replaced when asked for again and ends with the node', () => {
  const node = new Node();
  const probe = node.addComponent(Probe);
  game.scene.addChild(node);
  node.active = false;
  let calls = 0;
  const count = () => {
    calls++;
  };
  probe.schedule(count, 5);
  // Same callback, so this replaces the timer of 5 seconds. Ten repeats after the first call make
  // 11; had both timers lived, the count would be higher.
  probe.schedule(count, 1, 10);
  // Twenty seconds in small steps, because a frame counts as at most 0.1 seconds however long it
  // is said to be.
  for (let i = 0; i < 200; i++) game.step(0.1);
  expect(calls).toBe(11);
  probe.schedule(count, 0.1);
  node.destroy();
  // Shorter than the interval, so the timer is not yet due when the node is buried at the end of
  // this frame. The next step would make it due.
  game.step(0.05);
  game.step(0.1);
  expect(calls).toBe(11);
});

test('hooks replaced on one instance are used, and a failing one does not stop the others', () => {
  const node = new Node();
  const bad = node.addComponent(Probe);
  node.addComponent(Probe, { tag: 'good' });
  game.scene.addChild(node);
  game.step(0.01);
  took();
  // Set on the instance after its first frame, so the engine must look the hook up on the object
  // and not keep the one of the class.
  bad.update = () => log.push('mine');
  game.step(0.01);
  expect(took()).toBe('mine good.update late good.late');
});

class Row extends Component {
  title = ref(Probe);
  hint = optional(Node);
  cells = refs(Node);
  #secret = 1;
  /**
   * Each read counts up, and reading it on anything but a real Row throws a TypeError because of
   * the private field.
   */
  get secret() {
    return this.#secret++;
  }
}

test('references are set by the prefab and lead into the copy when a live node is copied', () => {
  // The prefab names its components by these strings, so they must be registered before it is
  // instantiated.
  registerComponents({ Probe, Row });
  const prefab = new Prefab(
    {
      name: 'row',
      root: {
        name: 'row',
        components: [{ type: 'Row', refs: { title: [1, 0], cells: [[2]] } }],
        children: [{ name: 'title', components: [{ type: 'Probe', props: { tag: 't' } }] }, { name: 'cell' }],
      },
    },
    () => null,
  );
  const row = instantiate(prefab).getComponent(Row)!;
  expect([row.title.tag, row.hint, row.cells.map(cell => cell.name)]).toEqual(['t', null, ['cell']]);
  const copy = copyNode(row.node).getComponent(Row)!;
  // The reference must lead to the copy's own child; one still pointing at the original would tie
  // the two rows together.
  expect(copy.title).toBe(copy.node.children[0]!.components[0]);
  expect(copy.title).not.toBe(row.title);
  expect(copy.title.tag).toBe('t');
  // Added by code, a Row has nobody to fill its required reference, and the error names both the
  // node and the field.
  expect(() => new Node('lonely').addComponent(Row)).toThrow('lonely lacks its reference title');
});

test('places convert between nodes through turns, scales and mirrored figures', () => {
  const figure = new Node();
  figure.flat = true;
  figure.setPosition(10, 20, 1);
  figure.setScale(2);
  figure.setEulerAngles(0, -90, 0);
  const hand = new Node();
  hand.setPosition(5, 0, 1);
  hand.angle = 90;
  figure.addChild(hand);
  game.scene.addChild(figure);
  // The hand's turn makes (1, 0) into (0, 1), so the tip is at (5, 1, 1) in the figure. The figure
  // mirrors x and doubles x and y: 10 - 2 * 5 = 0, 20 + 2 * 1 = 22, and depth 1 + 1 = 2.
  const tip = hand.toWorld({ x: 1, y: 0 });
  // Adding 0 turns a rounded -0 into 0, which toEqual would otherwise tell apart.
  expect([tip.x, tip.y, tip.z].map(value => Math.round(value) + 0)).toEqual([0, 22, 2]);
  const back = hand.fromWorld(tip);
  expect([back.x, back.y, back.z].map(value => Math.round(value) + 0)).toEqual([1, 0, 0]);
  hand.worldPosition = { x: 0, y: 0, z: 0 };
  // Solves 10 - 2 * x = 0 through the mirrored parent.
  expect(Math.round(hand.x)).toBe(5);
});
