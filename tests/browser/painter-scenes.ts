import { CanvasTextMetrics } from 'pixi.js';
import '#engine/components';
import { application } from '#engine/application';
import { AudioClip, SpriteFrame } from '#engine/asset';
import { type CapturedFrame, captureCamera, captureScreen } from '#engine/capture';
import { Camera } from '#engine/field/camera';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import type { RefTarget } from '#engine/refs';
import { screen } from '#engine/screen';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { Mask } from '#engine/ui/mask';
import { Sprite } from '#engine/ui/sprite';
import type { Visual } from '#engine/ui/visual';
import { browserSounds } from '#painter/browser-sounds';
import { browserSurface } from '#painter/browser-surface';
import { startPainter } from '#painter/painter';
import { canvasMeasurer } from '#painter/text-styles';

/** Red and green above, blue and yellow below; 20 pixels for 10 design units. */
function quarters(): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = 40;
  canvas.height = 40;
  const context = canvas.getContext('2d')!;
  for (const [i, color] of ['#ff0000', '#00ff00', '#0000ff', '#ffff00'].entries()) {
    context.fillStyle = color;
    context.fillRect((i % 2) * 20, Math.floor(i / 2) * 20, 20, 20);
  }
  return canvas;
}

const frame = new SpriteFrame('quarters', 'quarters', 20, 20, null, [5, 5, 5, 5]);
let root: Node;

async function start(): Promise<void> {
  const surface = browserSurface(source => source);
  const painter = startPainter({ ...surface, loadImage: async () => quarters() });
  await painter.loadPicture('quarters');
  root = new Node('root');
  game.loadScene('test').addChild(root);
}

/** A visual on a node of 100 by 100 whose middle is there. */
function put<V extends Visual>(
  type: RefTarget<V> & (new () => V),
  x: number,
  y: number,
  fields: Partial<V> = {},
): V {
  const node = new Node();
  node.setPosition(x, y);
  node.setSize(100, 100);
  root.addChild(node);
  return Object.assign(node.addComponent(type), fields);
}

const seconds = (time: number) => new Promise(resolve => setTimeout(resolve, time * 1000));

/** From the upper left, 150 apart: what `painter.test.ts` looks at. */
export async function looks(): Promise<void> {
  await start();
  put(Sprite, 75, 1259, { frame });
  put(Sprite, 225, 1259, { frame }).node.angle = 90;
  put(Sprite, 375, 1259, { frame }).node.setScale(-1, 1);
  put(Sprite, 525, 1259, { frame, color: '#ff00ff' });
  put(Sprite, 675, 1259, { frame, grey: true });

  put(Sprite, 75, 1109, { frame, mode: 'sliced' });
  put(Sprite, 225, 1109, { frame, mode: 'sliced', fillAmount: 0.4 });
  put(Sprite, 375, 1109, { frame, mode: 'tiled' });
  put(Sprite, 525, 1109, { frame, mode: 'filled', fillAmount: 0.4, fillDirection: 'up' });
  put(Sprite, 675, 1109, { frame, mode: 'filled', fillAmount: 0.6, fillDirection: 'radial' });

  for (const [x, inverted] of [
    [75, false],
    [225, true],
  ] as const) {
    const mask = put(Mask, x, 959, { shape: 'ellipse', inverted });
    const child = new Node();
    child.setSize(140, 140);
    child.addComponent(Sprite).frame = frame;
    mask.node.addChild(child);
  }
  put(Label, 375, 959, { text: '█', size: 80, color: '#00ffff' });

  putField(0, 0, 2);
  await seconds(0.5);
}

/** With a unit at that place. The camera looks at 0, 0, and what is nearer to the viewer is drawn lower. */
function putField(x: number, y: number, z: number): Node {
  const field = new Node('field');
  field.priority = -1;
  const camera = new Node('camera');
  field.addChild(camera);
  game.scene.addChild(field);
  camera.addComponent(Camera).orthoHeight = 6.67;
  const unit = new Node('unit');
  unit.setSize(1, 1);
  unit.setPosition(x, y, z);
  unit.addComponent(Sprite).frame = frame;
  field.addChild(unit);
  return field;
}

/** What has left the tree returns with what it has become; siblings change their order; a captured picture stays. */
export async function changes(): Promise<void> {
  await start();
  const sprite = put(Sprite, 75, 1259, { frame });
  const back = put(Sprite, 225, 1259, { frame, color: '#0000ff' });
  const front = put(Sprite, 225, 1259, { frame, color: '#ff0000' });
  const destroyed = put(Sprite, 525, 1259, { frame });
  const faded = put(Sprite, 675, 1259, { frame });
  const field = putField(-3, -5, 0);
  root.childOrder = 'priority';
  await seconds(0.3);
  destroyed.node.destroy();
  const captured: CapturedFrame = captureScreen();
  sprite.node.removeFromParent();
  await seconds(0.2);
  faded.node.opacity = 100;
  faded.node.destroy();
  field.destroy();
  sprite.color = '#0000ff';
  sprite.node.x = 375;
  root.addChild(sprite.node);
  back.node.priority = 1;
  front.node.priority = 0;
  const copy = put(Sprite, 375, 667, { frame: captured });
  copy.node.setSize(375, 667);
  await seconds(0.3);
}

/** Below a notch, with a picture of all that at half the size. */
export async function notched(): Promise<void> {
  await start();
  screen.resize(750, 1334, { above: 40, below: 14 });
  put(Sprite, 75, 1230, { frame });
  put(Sprite, 225, 1280, { frame });
  await seconds(0.1);
  const captured = captureScreen();
  put(Sprite, 375, 640, { frame: captured }).node.setSize(375, 640);
  await seconds(0.3);
}

/** What the camera of a field sees, at half the size; the unit has moved since the picture was asked for. */
export async function filmed(): Promise<void> {
  await start();
  const field = putField(-2, 0, 0);
  await seconds(0.1);
  const camera = field.getComponentInChildren(Camera)!;
  put(Sprite, 188, 1000, { frame: captureCamera(camera, 375, 667) }).node.setSize(375, 667);
  field.children[1]!.x = 0;
  await seconds(0.3);
}

/** Whether the screen is drawn while a sprite moves: in sight, covered, and in sight again. */
export async function drawsWhileMoving(): Promise<boolean[]> {
  await start();
  const { node } = put(Sprite, 75, 1259, { frame });
  const drawing = WebGL2RenderingContext.prototype;
  const { clear } = drawing;
  let drawn = 0;
  drawing.clear = function (mask) {
    drawn++;
    clear.call(this, mask);
  };
  const found: boolean[] = [];
  for (const opacity of [255, 0, 255]) {
    root.opacity = opacity;
    await seconds(0.2);
    drawn = 0;
    for (let i = 0; i < 10; i++) {
      node.x++;
      await seconds(0.03);
    }
    found.push(drawn > 0);
  }
  return found;
}

/** Whether those who show pictures of the screen are told to let go of them. */
export async function loseContext(): Promise<boolean> {
  let isTold = false;
  screen.once('resized', () => {
    isTold = true;
  });
  const context = document.querySelector('canvas')!.getContext('webgl2')!;
  const loss = context.getExtension('WEBGL_lose_context')!;
  loss.loseContext();
  await seconds(0.2);
  loss.restoreContext();
  await seconds(0.5);
  return isTold;
}

let box: EditBox;

export async function editBox(): Promise<void> {
  await start();
  box = put(EditBox, 375, 667, { maxLength: 3 });
  await seconds(0.2);
}

export const typed = (): string => box.text;

const RATE = 8000;

/** Silence, as a file. */
function wav(length: number): string {
  const samples = length * RATE;
  const view = new DataView(new ArrayBuffer(44 + samples));
  const text = (at: number, letters: string) => {
    for (let i = 0; i < 4; i++) view.setUint8(at + i, letters.charCodeAt(i));
  };
  text(0, 'RIFF');
  view.setUint32(4, 36 + samples, true);
  text(8, 'WAVE');
  text(12, 'fmt ');
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, RATE, true);
  view.setUint32(28, RATE, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  text(36, 'data');
  view.setUint32(40, samples, true);
  for (let i = 44; i < view.byteLength; i++) view.setUint8(i, 128);
  return URL.createObjectURL(new Blob([view]));
}

/** Which of the sounds are over after a pause, while the player is away, and afterwards. */
export async function sounds(): Promise<Record<string, string[]>> {
  const output = browserSounds(source => source);
  const clip = new AudioClip('clip', wav(0.4), 0.4);
  const over: string[] = [];
  const play = (name: string, loop = false) => output.play(clip, 1, loop, () => void over.push(name));
  const paused = play('paused');
  play('whole');
  play('endless', true);
  play('stopped').stop();
  await seconds(0.1);
  paused.pause();
  await seconds(1);
  const afterPause = [...over];
  application.emit('hide');
  paused.resume();
  await seconds(1);
  const away = [...over];
  application.emit('show');
  await seconds(1);
  return { afterPause, away, afterwards: over };
}

/** Whether PixiJS measures on the same canvas as before after so many different texts. */
export function keepsCanvasAfter(texts: number): boolean {
  const measurer = canvasMeasurer();
  const before = CanvasTextMetrics._canvas;
  const { style } = new Label();
  for (let i = 0; i < texts; i++) measurer.width(`${i}`, style);
  return CanvasTextMetrics._canvas === before;
}
