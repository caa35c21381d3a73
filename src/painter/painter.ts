// The hosts of mini games allow no code from texts, nor does a strict page.
import 'pixi.js/unsafe-eval';
// All that draws, without PixiJS's own touches and page elements.
import 'pixi.js/webworker';
import { Container, Sprite as Picture, Texture, WebGLRenderer } from 'pixi.js';
import { application } from '#engine/application';
import { setCapture } from '#engine/capture';
import { game } from '#engine/game';
import { screen } from '#engine/screen';
import { setTextMeasurer } from '#engine/ui/text-measure';
import { Captures } from './captures';
import { runFrames } from './frames';
import { PaintedTree } from './painted-tree';
import type { LoadedImage, Surface } from './surface';
import { canvasMeasurer } from './text-styles';
import { Textures } from './textures';

/** Where nothing is drawn. */
const BACKGROUND = '#1d2440';

/** Milliseconds. */
const TIDYING = 5000;

/** Each pixel looks for its texture among these: 32 would take more time than drawing in more steps. */
const TEXTURES_AT_A_TIME = 8;

export interface Painter {
  /** For the bundles: makes a picture ready to be drawn at once. */
  loadPicture(source: string, type?: string): Promise<LoadedImage>;
  /** What the pictures take that are there. */
  readonly size: Textures['size'];
}

/** Shows the running game and drives its frames. */
export function startPainter(surface: Surface): Painter {
  setTextMeasurer(canvasMeasurer());
  const textures = new Textures(surface);
  void start(surface, textures);
  setInterval(() => textures.tidy(), TIDYING);
  application.on('low-memory', () => textures.tidy(true));
  return {
    loadPicture: textures.load,
    get size() {
      return textures.size;
    },
  };
}

async function start(surface: Surface, textures: Textures): Promise<void> {
  const canvas = surface.canvas as HTMLCanvasElement;
  const renderer = new WebGLRenderer();
  const { width, height } = canvas;
  await renderer.init({
    canvas,
    width,
    height,
    backgroundColor: BACKGROUND,
    skipExtensionImports: true,
  });

  renderer.limits.maxBatchableTextures = TEXTURES_AT_A_TIME;

  const tree = new PaintedTree(textures);
  const cover = () => new Picture({ texture: Texture.WHITE, tint: BACKGROUND });
  const above = cover();
  const below = cover();
  const stage = new Container({ children: [tree.top, above, below] });
  const captures = new Captures(renderer, stage, tree, textures);
  let isStale = true;
  const startAfresh = () => {
    renderer.resize(canvas.width, canvas.height);
    const { scale } = screen;
    tree.top.scale.set(scale);
    tree.top.y = canvas.height - screen.below * scale;
    // Scenery may be larger than the game's plane.
    above.setSize(canvas.width, screen.above * scale);
    below.setSize(canvas.width, screen.below * scale);
    below.y = tree.top.y;
    tree.restart();
    isStale = true;
  };
  startAfresh();
  screen.on('resized', startAfresh);
  canvas.addEventListener('webglcontextrestored', () => {
    // PixiJS still takes some textures for bound.
    renderer.resetState();
    // Pictures taken of the screen are lost: views that show one drop it, as when it no longer fits.
    screen.emit('resized');
  });

  setCapture(frame => {
    // The screen itself has yet to show it.
    if (tree.update(game.scene, 0)) isStale = true;
    captures.take(frame);
  });
  runFrames(seconds => {
    if (!tree.update(game.scene, seconds) && !isStale) return;
    isStale = false;
    captures.refresh();
    renderer.render(stage);
  });
}
