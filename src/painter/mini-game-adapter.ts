// The hosts allow no code from texts.
import 'pixi.js/unsafe-eval';
import { type Adapter, CanvasTextMetrics, DOMAdapter } from 'pixi.js';
import type { Stage, StageCanvas } from './stage';

/** Tells the versions of WebGL apart: the hosts have no classes for them. */
class WebGL1 {
  static [Symbol.hasInstance](context: object): boolean {
    return !('createVertexArray' in context);
  }
}

/** Lets PixiJS work where there is no page. */
export function adaptPixi(stage: Stage): void {
  const adapter = {
    createCanvas(width = 0, height = 0) {
      const canvas = stage.canvas();
      canvas.width = width;
      canvas.height = height;
      return listening(canvas);
    },
    createImage: () => stage.image(),
    getCanvasRenderingContext2D: () => Object,
    getWebGLRenderingContext: () => WebGL1,
    getNavigator: () => ({ userAgent: '', gpu: null }),
    getBaseUrl: () => '',
    getFontFaceSet: () => null,
    fetch: () => Promise.reject(new Error('mini games fetch nothing for PixiJS')),
    parseXML: () => {
      throw new Error('no XML on this host');
    },
  };
  DOMAdapter.set(adapter as unknown as Adapter);
  measureLetters();
}

/** Above and below their line, in heights of a character. */
const ASCENT = 0.98;
const DESCENT = 0.28;

/** Some hosts tell of a text only how wide it is: PixiJS would draw it above its picture. */
function measureLetters(): void {
  const measureFont = CanvasTextMetrics.measureFont;
  CanvasTextMetrics.measureFont = font => {
    const letters = measureFont(font);
    if (letters.fontSize > 0) return letters;
    const size = Number.parseFloat(/[\d.]+px/.exec(font)![0]);
    // PixiJS keeps the object.
    return Object.assign(letters, {
      ascent: size * ASCENT,
      descent: size * DESCENT,
      fontSize: size * (ASCENT + DESCENT),
    });
  };
}

/** Canvases of the hosts never lose their context, and have no events. */
export function listening(canvas: StageCanvas): StageCanvas {
  return Object.assign(canvas, { addEventListener() {}, removeEventListener() {}, style: {} });
}
