import { screen } from '#engine/screen';
import type { Painter } from '#painter/painter';
import { replay } from './replay';
import { findShown, middleOf, textOf } from './shown';

/** What a browser test can ask the running game. */
export interface Probe {
  /** Where to tap: parts of the canvas from its upper left corner. Nothing for what is not on the screen. */
  placeOf(path: string): { x: number; y: number } | undefined;
  textOf(path: string): string;
  replay: typeof replay;
  readonly pictures: Painter['size'];
}

export function startProbe(painter: Painter): void {
  Object.assign(globalThis, { probe: probeOf(painter) });
}

const probeOf = (painter: Painter): Probe => ({
  replay,
  get pictures() {
    return painter.size;
  },
  placeOf(path) {
    const node = findShown(path);
    const middle = node && middleOf(node);
    if (!middle) return undefined;
    return { x: middle.x / screen.visibleWidth, y: 1 - middle.y / screen.visibleHeight };
  },
  textOf(path) {
    const texts: string[] = [];
    findShown(path)?.walk(node => void texts.push(textOf(node)));
    return texts.filter(Boolean).join(' ');
  },
});
