import { screen } from '#engine/screen';
import { setSoundOutput } from '#engine/sound';
import { touches } from '#engine/touch';
import { setEditBoxHost } from '#engine/ui/edit-box';
import { adaptPixi, listening } from './mini-game-adapter';
import { miniGameKeyboard } from './mini-game-keyboard';
import { miniGameSounds } from './mini-game-sounds';
import type { Stage } from './stage';
import { SHARPEST, type Surface } from './surface';

/** The host's screen: its own units, and pixels for each. */
export interface ScreenSize {
  screenWidth: number;
  screenHeight: number;
  /** Of the game, where it may have only a part of the screen. */
  windowWidth?: number;
  windowHeight?: number;
  pixelRatio: number;
  /** What neither a notch nor round corners hide. */
  safeArea?: { top: number; bottom: number };
}

/** Hosts tell nonsense of some devices: no edge takes a larger part of the screen. */
const LARGEST_EDGE = 0.15;

export interface MiniGame {
  stage: Stage;
  size(): ScreenSize;
  /** Where the host finds a file of the bundles, or one with this content; an address stays as it is. */
  pathOf(source: string | Uint8Array): Promise<string>;
}

/** Connects the engine with a place that has no page: screen, fingers, keyboard and sounds. */
export function miniGameSurface({ stage, size, pathOf }: MiniGame): Surface {
  adaptPixi(stage);
  // The first canvas is the screen.
  const canvas = listening(stage.canvas());
  // Hosts take their time to tell the size: too long for each movement of a finger.
  let pixelRatio = 1;
  const fitScreen = () => {
    const now = size();
    pixelRatio = Math.min(now.pixelRatio, SHARPEST);
    const height = now.windowHeight ?? now.screenHeight;
    canvas.width = (now.windowWidth ?? now.screenWidth) * pixelRatio;
    canvas.height = height * pixelRatio;
    const { top = 0, bottom = height } = now.safeArea ?? {};
    const edge = (length: number) => (length > 0 && length < height * LARGEST_EDGE ? length * pixelRatio : 0);
    const above = Math.max(edge(top), edge(stage.buttonEnd()));
    screen.resize(canvas.width, canvas.height, { above, below: edge(height - bottom) });
  };
  fitScreen();
  stage.onResize(fitScreen);
  stage.onFingers((phase, fingers) => {
    const units = pixelRatio / screen.scale;
    const top = screen.visibleHeight + screen.above;
    for (const { id, x, y } of fingers) {
      if (phase === 'cancel') touches.cancel(id);
      else touches[phase](id, x * units, top - y * units);
    }
  });
  setEditBoxHost(miniGameKeyboard(stage));
  setSoundOutput(miniGameSounds(stage, pathOf));
  return {
    canvas,
    async loadImage(source) {
      const path = await pathOf(source);
      return new Promise((resolve, reject) => {
        const image = stage.image();
        image.onload = () => resolve(image);
        image.onerror = () => reject(new Error(`no picture ${path}`));
        image.src = path;
      });
    },
  };
}
