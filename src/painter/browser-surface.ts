import { screen } from '#engine/screen';
import { setSoundOutput } from '#engine/sound';
import { touches } from '#engine/touch';
import { setEditBoxHost } from '#engine/ui/edit-box';
import { scrollAt } from '#engine/ui/scroll-view';
import type { Vec2 } from '#engine/vec3';
import { browserKeyboard } from './browser-keyboard';
import { browserSounds } from './browser-sounds';
import { SHARPEST, type Surface } from './surface';

/** A window that is wider, in widths per height, shows the game in a column as a phone would. */
const WIDEST = 0.8;
const COLUMN = 750 / 1334;

/** Pixels of the page in a line, by which some browsers count the turns of a wheel. */
const LINE = 30;

let asked: ((place: Vec2) => void) | null = null;

/** Clicks with the Alt key are for whoever works on the game; without a listener they are like all others. */
export function onAltClick(listener: (place: Vec2) => void): void {
  asked = listener;
}

/** Connects the engine with a page: screen, touches, keyboard and sounds. `addressOf` finds a file of the bundles. */
export function browserSurface(addressOf: (source: string) => string): Surface {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = 'display:block;margin:0 auto;touch-action:none;outline:none';
  document.body.append(canvas);
  fitWindow(canvas);
  window.addEventListener('resize', () => fitWindow(canvas));
  hearTouches(canvas);
  setEditBoxHost(browserKeyboard(canvas));
  setSoundOutput(browserSounds(addressOf));
  return { canvas, loadImage: source => loadImage(addressOf(source)), createVideo };
}

/** As long as no scene has come, the page says that it loads, and later offers to try again: the network may be down. */
export function endOffer(): void {
  for (const hint of document.querySelectorAll('p, a')) hint.remove();
}

function fitWindow(canvas: HTMLCanvasElement): void {
  const { innerWidth, innerHeight, devicePixelRatio } = window;
  const width = innerWidth > innerHeight * WIDEST ? Math.round(innerHeight * COLUMN) : innerWidth;
  const pixels = Math.min(devicePixelRatio, SHARPEST);
  canvas.style.width = `${width}px`;
  canvas.style.height = `${innerHeight}px`;
  canvas.width = Math.round(width * pixels);
  canvas.height = Math.round(innerHeight * pixels);
  screen.resize(canvas.width, canvas.height);
}

function hearTouches(canvas: HTMLCanvasElement): void {
  /** Design units in a pixel of the page. */
  const unit = () => screen.visibleWidth / canvas.clientWidth;
  const placeOf = ({ offsetX, offsetY }: MouseEvent): Vec2 => ({
    x: offsetX * unit(),
    y: screen.visibleHeight - offsetY * unit(),
  });
  const tell = (phase: 'start' | 'move' | 'end', event: PointerEvent) => {
    const { x, y } = placeOf(event);
    touches[phase](event.pointerId, x, y);
  };
  canvas.addEventListener('pointerdown', event => {
    // Without the browser's own doings, which would take the focus from an input that this touch opens.
    event.preventDefault();
    if (event.altKey && asked) {
      asked(placeOf(event));
      return;
    }
    (document.activeElement as HTMLElement | null)?.blur();
    canvas.setPointerCapture(event.pointerId);
    tell('start', event);
  });
  canvas.addEventListener('pointermove', event => tell('move', event));
  canvas.addEventListener('pointerup', event => tell('end', event));
  canvas.addEventListener('pointercancel', ({ pointerId }) => touches.cancel(pointerId));
  canvas.addEventListener('contextmenu', event => event.preventDefault());
  // Whoever has no touch screen may scroll as in any other page.
  canvas.addEventListener('wheel', event => {
    // Zooms the page.
    if (event.ctrlKey) return;
    event.preventDefault();
    const step = unit() * (event.deltaMode === WheelEvent.DOM_DELTA_LINE ? LINE : 1);
    scrollAt(placeOf(event), { x: event.deltaX * step, y: event.deltaY * step });
  });
}

/** Decoded aside: an image element would be decoded once more in the middle of a frame. */
async function loadImage(address: string): Promise<ImageBitmap> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  return createImageBitmap(await answer.blob());
}

function createVideo(): HTMLVideoElement {
  const video = document.createElement('video');
  video.crossOrigin = 'anonymous';
  video.playsInline = true;
  return video;
}
