/*
 * Draws labelled tiles in rows, renders each sheet from SVG to PNG and writes two files into a
 * cache folder. Pictures and models are first turned into the same kind of tile, so one layout
 * serves both. The work happens as soon as the module is loaded.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { Resvg } from '@resvg/resvg-js';
import type { ModelData } from '#engine/clip-data';
import { kit } from './kit';
import { loadModels } from './models';
import type { Picture } from './picture';
import { poseSvg } from './pose';

/**
 * Contact sheets for the eye: every picture of the kit, every model, and every way to move. Run with
 *   node -e "import('vite').then(vite => vite.runnerImport('./tools/art/sheet.ts'))"
 */

const out = `${import.meta.dirname}/../../node_modules/.cache/art`;
const width = 1600;
const gap = 14;

interface Tile {
  caption: string;
  width: number;
  height: number;
  body: string;
}

function sheet(tiles: Tile[], ground: string): Buffer {
  let [x, y, rowHeight] = [gap, gap * 2, 0];
  const placed = tiles.map(tile => {
    // A long caption may need more room than its tile, at about 6 units a letter: 30 letters keep
    // 180 free.
    const room = Math.max(tile.width, tile.caption.length * 6);
    // Tiles 360 wide start at 14, 388, 762 and 1136; a fifth would end at 1870, so it opens a new
    // row below the tallest tile of this one.
    if (x + room > width) [x, y, rowHeight] = [gap, y + rowHeight + gap * 2, 0];
    const caption = `<text x="${x}" y="${y - 4}" font-size="11" font-family="sans-serif" fill="#fff">${tile.caption}</text>`;
    const place = `<svg x="${x}" y="${y}" width="${tile.width}" height="${tile.height}">${tile.body}</svg>`;
    x += room + gap;
    rowHeight = Math.max(rowHeight, tile.height);
    return caption + place;
  });
  // Correct only after the tiles are placed, since placing them moves `y` and `rowHeight`.
  const height = y + rowHeight + gap;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="${ground}"/>${placed.join('')}</svg>`;
  return new Resvg(svg).render().asPng();
}

function pictureTile([caption, picture]: [string, Picture]): Tile {
  // Shrinks to a width of 360 but never enlarges: 750 by 620 becomes 360 by 297.6.
  const size = Math.min(1, 360 / picture.width);
  const body = `<svg width="${picture.width * size}" height="${picture.height * size}" viewBox="0 0 ${picture.width} ${picture.height}">${picture.body}</svg>`;
  return { caption, width: picture.width * size, height: picture.height * size, body };
}

/** In the middle of each clip, or where the last mark of it falls. */
function moments({ clips }: ModelData): [clip: string, time: number][] {
  // A last mark at time 0 still counts; only a missing one leads to 0.4 of the length.
  return Object.entries(clips).map(([name, { length, marks }]) => [
    name,
    marks?.at(-1)?.time ?? length * 0.4,
  ]);
}

/** Models that move alike show their clips once. */
function modelTiles(models: Record<string, ModelData>): Tile[] {
  const seen = new Set<string>();
  return Object.entries(models).flatMap(([name, model]) => {
    const size = Math.min(0.7, 110 / model.size[1]);
    const tile = (caption: string, clip: string, time: number): Tile => ({
      caption,
      width: 130,
      height: 130,
      body: `<g transform="translate(58 112) scale(${size})">${poseSvg(model, clip, time)}</g>`,
    });
    // Clips are compared as text, so the same clips in another order count as different.
    const motions = JSON.stringify(model.clips);
    const known = seen.has(motions);
    seen.add(motions);
    const rest = tile(name.replace('model/', ''), 'idle', 0);
    return known ? [rest] : [rest, ...moments(model).map(([clip, time]) => tile(clip, clip, time))];
  });
}

mkdirSync(out, { recursive: true });
writeFileSync(`${out}/kit.png`, sheet([...kit].map(pictureTile), '#6f84a8'));
writeFileSync(`${out}/models.png`, sheet(modelTiles(loadModels()), '#78b85c'));
console.log(`${out}/kit.png, ${out}/models.png`);
