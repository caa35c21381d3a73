/*
 * Checks how a field camera converts places of its root to the screen, to other nodes and back.
 * Each test starts with a new scene whose camera sits at (2, 3) on a 750 by 1300 screen, so one
 * field unit is 1300 / (2 * 6.5) = 100 design units, and the expected numbers rest on that.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node } from '../node';
import { screen } from '../screen';
import { Camera, cameraOf, ScreenLayer } from './camera';

let field: Node;
let camera: Camera;

beforeEach(() => {
  game.loadScene('test');
  screen.resize(750, 1300);
  field = new Node('ff');
  const eye = new Node('camera');
  eye.setPosition(2, 3, 0);
  camera = eye.addComponent(Camera, { orthoHeight: 6.5 });
  field.addChild(eye);
  game.scene.addChild(field);
});

test('points of the field land on the screen and return', () => {
  expect(camera.worldToScreen({ x: 2, y: 3, z: 0 })).toEqual({ x: 375, y: 650 });
  // Here x is (3 - 2) * 100 + 375 = 475, and depth 1 lowers y by 0.35 units to 615. The way back
  // needs the depth again, since a screen place does not hold it.
  const near = camera.worldToScreen({ x: 3, y: 3, z: 1 });
  expect(near.x).toBe(475);
  expect(near.y).toBeLessThan(650);
  const back = camera.screenToWorld(near, 1);
  expect([back.x, back.y, back.z].map(value => Math.round(value * 1000) / 1000)).toEqual([3, 3, 1]);
});

test('a label in the interface and one in the field both find the unit, also after the camera moved', () => {
  const canvas = new Node('canvas');
  canvas.setPosition(375, 650);
  const layer = new Node('effects');
  layer.addComponent(ScreenLayer);
  game.scene.addChild(canvas);
  field.addChild(layer);
  game.step(0.1);
  // The step has laid the layer out for a camera at x 2. If worldToNode did not make it follow
  // again, the layer would answer 100 instead of 200.
  camera.node.x = 1;
  for (const node of [canvas, layer]) {
    const { x, y } = camera.worldToNode({ x: 3, y: 4, z: 0 }, node);
    expect([x, y].map(Math.round)).toEqual([200, 100]);
  }
});

test('a root is a field while one of its cameras sees it', () => {
  const canvas = new Node('canvas');
  // A camera that is flat when it loads never joins the field cameras, so its root yields
  // undefined rather than null.
  canvas.addComponent(Camera, { flat: true });
  game.scene.addChild(canvas);
  expect([cameraOf(field), cameraOf(canvas)]).toEqual([camera, undefined]);
  camera.enabled = false;
  expect(cameraOf(field)).toBe(null);
  expect(canvas.getComponent(Camera)!.worldToScreen({ x: 5, y: 6, z: 700 })).toEqual({ x: 5, y: 6 });
});
