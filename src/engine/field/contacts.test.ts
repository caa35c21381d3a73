/*
 * Checks which touches the colliders tell of, in what order, and when they end. Listening boxes
 * write "+name" on enter and "-name" on leave into a shared log, which `took` reads and empties,
 * so each expectation covers only what came since the one before. Touches are found in
 * `game.step`, so a change to the scene shows in the log after the next step.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node } from '../node';
import { BoxCollider, CapsuleCollider, type Collider } from './collider';

let field: Node;
const log: string[] = [];
const took = () => log.splice(0).join(' ');

beforeEach(() => {
  game.loadScene('test');
  field = new Node('field');
  game.scene.addChild(field);
  // Emptied last, because ending the old scene can itself tell of leaves.
  log.length = 0;
});

/**
 * A bit apart from the default group 1, so that boxes with this mask see bodies but not each
 * other.
 */
const BODY = 2;

function body(name: string, x: number, z = 0): Node {
  const node = new Node(name);
  node.setPosition(x, 0, z);
  // The capsule is 1 wide and 2 high; the offset lifts its middle to y 1, level with the boxes.
  node.addComponent(CapsuleCollider, { offset: { x: 0, y: 1, z: 0 }, group: BODY });
  field.addChild(node);
  return node;
}

function shape(x: number, fields: Partial<BoxCollider> = {}): { node: Node; collider: Collider } {
  const node = new Node('shape');
  node.setPosition(x, 1, 0);
  const collider = node.addComponent(BoxCollider, { mask: BODY, ...fields });
  collider.contacts.on('enter', other => log.push(`+${other.node.name}`));
  collider.contacts.on('leave', other => log.push(`-${other.node.name}`));
  field.addChild(node);
  return { node, collider };
}

test('an entry is told once, and again after leaving', () => {
  const { node } = shape(0);
  const unit = body('unit', 0.9);
  body('far in depth', 0, 3);
  // Half widths of 0.5 each reach 1, which covers 0.9, while a depth of 3 is out of reach. The
  // second and third step only make "stay", which is not logged.
  for (let i = 0; i < 3; i++) game.step(0.1);
  expect(took()).toBe('+unit');
  unit.x = 5;
  game.step(0.1);
  unit.x = 0.5;
  game.step(0.1);
  expect(took()).toBe('-unit +unit');
  // Switching off drops the shape together with its memory of touches, without a leave for its own
  // listeners. Switched on again, it meets the unit as new.
  node.active = false;
  node.active = true;
  game.step(0.1);
  expect(took()).toBe('+unit');
  unit.destroy();
  game.step(0.1);
  expect(took()).toBe('-unit');
});

test('groups, masks and roots keep shapes apart', () => {
  shape(0, { mask: 4 });
  // Its own mask admits nothing here, yet the third box tells of it: only the mask of the one that
  // listens counts.
  shape(0, { group: BODY, mask: 4 });
  const other = shape(0);
  const elsewhere = new Node();
  game.scene.addChild(elsewhere);
  elsewhere.addChild(body('unit', 0));
  game.step(0.1);
  expect(took()).toBe('+shape');
  other.node.destroy();
});

test('a fast shape meets what lies on its way, the nearest first, and none after it has ended', () => {
  body('second', 4);
  body('first', 2);
  const shot = shape(0);
  game.step(0.1);
  // On the way from 0 to 8 the touch with "first" begins at (2 - 1) / 8 = 0.125 and with "second"
  // at 0.375. The bodies were added the other way round, so the log proves the sorting.
  shot.node.x = 8;
  game.step(0.1);
  expect(took()).toBe('+first +second');
  game.step(0.1);
  expect(took()).toBe('-first -second');
  const last = shape(0);
  last.collider.contacts.on('enter', () => last.node.destroy());
  game.step(0.1);
  last.node.x = 8;
  game.step(0.1);
  expect(took()).toBe('+first');
});

test('boxes turn with their node', () => {
  const unit = body('unit', 3);
  unit.y = 3;
  const beam = shape(0, { size: { x: 10, y: 0.2, z: 1 } });
  game.step(0.1);
  expect(took()).toBe('');
  // The body's middle lies 3 right of and 3 above the beam's. At 45 degrees the beam points at it,
  // and its half length of 5 exceeds the distance of about 4.24.
  beam.node.angle = 45;
  game.step(0.1);
  expect(took()).toBe('+unit');
});

test('what a listener moves or changes, the next one meets as it is then', () => {
  const { collider } = shape(0);
  shape(0);
  const elsewhere = new Node();
  game.scene.addChild(elsewhere);
  // Each change takes the unit out of reach of the second box in another way: by place, by root or
  // by group. A single "+unit" shows that the second box did not work with stale data.
  const changes: ((unit: Node) => void)[] = [
    unit => unit.setPosition(9, 0),
    unit => elsewhere.addChild(unit),
    unit => {
      unit.getComponent(CapsuleCollider)!.group = 4;
    },
  ];
  for (const change of changes) {
    collider.contacts.once('enter', other => change(other.node));
    const unit = body('unit', 0);
    game.step(0.1);
    expect(took()).toBe('+unit');
    unit.destroy();
    game.step(0.1);
    took();
  }
});
