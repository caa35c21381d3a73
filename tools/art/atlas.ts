import { renderAsync } from '@resvg/resvg-js';
import type { AtlasData, FrameEntry } from '#engine/bundle-data';
import { resolveIcon } from './icons';
import { kept } from './kept';
import { pack } from './pack';
import { indexed } from './palette';
import type { Picture } from './picture';
import { type Bitmap, encodePng } from './png';

export interface BuiltAtlases {
  bundle: string;
  atlases: AtlasData[];
  /** The pages by the names that `atlases` give them. */
  images: Record<string, Buffer>;
}

const side = 2048;
const FEW = 20;

/**
 * Each picture repeats its outermost pixels around itself, so that no neighbour shines in when it is drawn smaller: at
 * half its size each pixel is made of those up to three away.
 */
const edge = 4;

/** The code that turns SVG into pages. */
const CODE = ['atlas', 'pack', 'palette', 'png'];
const INDEX = 'atlases.json';

interface Drawing {
  name: string;
  svg: string;
  picture: Picture;
}

function resolveAll(names: Iterable<string>): Drawing[] {
  const errors: string[] = [];
  const drawings = [...new Set(names)].sort().flatMap(name => {
    const result = resolveIcon(name);
    if ('svg' in result) return { name, ...result };
    errors.push(result.error);
    return [];
  });
  if (errors.length) throw new Error(errors.join('\n'));
  return drawings;
}

/** The renderer multiplies colours with their alpha, PNG wants them plain. */
async function draw({ svg }: Drawing): Promise<Bitmap> {
  const { width, height, pixels } = await renderAsync(svg, { font: { loadSystemFonts: false } });
  const plain = new Uint8Array(pixels);
  for (let i = 0; i < plain.length; i += 4) {
    const alpha = plain[i + 3]!;
    if (alpha === 0 || alpha === 255) continue;
    for (let j = i; j < i + 3; j++) plain[j] = Math.min(255, Math.round((plain[j]! * 255) / alpha));
  }
  return { width, height, pixels: plain };
}

function copy(from: Bitmap, to: Bitmap, x: number, y: number): void {
  for (let row = -edge; row < from.height + edge; row++) {
    const sourceRow = Math.min(from.height - 1, Math.max(0, row)) * from.width * 4;
    const start = ((y + row) * to.width + x) * 4;
    const last = sourceRow + (from.width - 1) * 4;
    to.pixels.set(from.pixels.subarray(sourceRow, last + 4), start);
    for (let i = 1; i <= edge; i++) {
      to.pixels.set(from.pixels.subarray(sourceRow, sourceRow + 4), start - i * 4);
      to.pixels.set(from.pixels.subarray(last, last + 4), start + (from.width + i - 1) * 4);
    }
  }
}

interface Page {
  frames: Record<string, FrameEntry>;
  sheet: Bitmap;
}

async function layOut(drawings: Drawing[]): Promise<Page[]> {
  const bitmaps = await Promise.all(drawings.map(draw));
  const places = pack(
    bitmaps.map(({ width, height }) => ({ w: width + 2 * edge, h: height + 2 * edge })),
    side,
  );
  const pages: Page[] = [];
  for (const [i, place] of places.entries()) {
    pages[place.page] ??= { frames: {}, sheet: { width: 0, height: 0, pixels: new Uint8Array() } };
    const { frames, sheet } = pages[place.page]!;
    const { width: w, height: h } = bitmaps[i]!;
    const { width, height, slice } = drawings[i]!.picture;
    const [x, y] = [place.x + edge, place.y + edge];
    frames[drawings[i]!.name] = { x, y, w, h, width, height, ...(slice && { slice }) };
    sheet.width = Math.max(sheet.width, x + w + edge);
    sheet.height = Math.max(sheet.height, y + h + edge);
  }
  for (const { sheet } of pages) sheet.pixels = new Uint8Array(sheet.width * sheet.height * 4);
  for (const [i, { page, x, y }] of places.entries())
    copy(bitmaps[i]!, pages[page]!.sheet, x + edge, y + edge);
  return pages;
}

/**
 * Many icons lie on pages of their own, which 256 colours make less than half as large; all else needs its colours
 * exactly.
 */
async function build(sheet: string, drawings: Drawing[]): Promise<Record<string, Buffer>> {
  const images: Record<string, Buffer> = {};
  const atlases: AtlasData[] = [];
  const icons = drawings.filter(({ name }) => /^(emoji|big|part)\//.test(name));
  const others = drawings.filter(drawing => !icons.includes(drawing));
  const areMany = icons.length > FEW && (others.length === 0 || others.length > FEW);
  const groups = areMany ? [icons, others] : [drawings];
  for (const group of groups) {
    for (const { sheet: bitmap, frames } of await layOut(group)) {
      const image = `${sheet}_${atlases.length}.png`;
      images[image] = await encodePng(areMany && group === icons ? indexed(bitmap) : bitmap);
      atlases.push({ image, frames });
    }
  }
  return { ...images, [INDEX]: Buffer.from(JSON.stringify(atlases)) };
}

interface Wanted {
  bundle: string;
  /** Names of pictures, by the sheet that they lie on; one that is full goes on in another. */
  sheets: Readonly<Record<string, readonly string[]>>;
}

/** Draws the pictures of each sheet on as few pages as they need. The same names always give the same bytes. */
export async function buildAtlases(bundles: Wanted[]): Promise<BuiltAtlases[]> {
  const built: BuiltAtlases[] = [];
  for (const { bundle, sheets } of bundles) {
    const all: BuiltAtlases = { bundle, atlases: [], images: {} };
    for (const [sheet, names] of Object.entries(sheets)) {
      const drawings = resolveAll(names);
      const content = drawings.map(({ name, svg, picture: { slice } }) => [name, svg, slice]);
      const { [INDEX]: index, ...images } = await kept(CODE, [sheet, content], () => build(sheet, drawings));
      all.atlases.push(...JSON.parse(index!.toString()));
      Object.assign(all.images, images);
    }
    built.push(all);
  }
  return built;
}
