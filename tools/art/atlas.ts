import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { renderAsync } from '@resvg/resvg-js';
import type { AtlasData, FrameEntry } from '#engine/bundle-data';
import { resolveIcon } from './icons';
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
const scale = 2;

/**
 * Each picture repeats its outermost pixels around itself, so that no neighbour shines in when it is drawn smaller: at
 * half its size each pixel is made of those up to three away.
 */
const edge = 4;

const here = import.meta.dirname;
const cache = `${here}/../../node_modules/.cache/art`;

/** The code that turns SVG into pages is part of what they are made of. */
const maker = () =>
  ['atlas', 'pack', 'palette', 'png'].map(name => readFileSync(`${here}/${name}.ts`, 'utf8'));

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
 * Icons lie on pages of their own, which 256 colours make less than half as large; the kit needs its own exactly. What
 * is seen first lies apart too, as the graphics card takes whole pages.
 */
async function build(drawings: Drawing[], first: ReadonlySet<string>): Promise<Omit<BuiltAtlases, 'bundle'>> {
  const images: Record<string, Buffer> = {};
  const atlases: AtlasData[] = [];
  for (const isFirst of [true, false]) {
    for (const isIcon of [true, false]) {
      const group = drawings.filter(
        ({ name }) => first.has(name) === isFirst && /^(emoji|big|part)\//.test(name) === isIcon,
      );
      for (const { sheet, frames } of await layOut(group)) {
        const image = `atlas_${atlases.length}.png`;
        images[image] = await encodePng(isIcon ? indexed(sheet) : sheet);
        atlases.push({ image, scale, frames });
      }
    }
  }
  return { atlases, images };
}

/** What was built last for the bundle, if its pictures are still the same. */
function readCache(folder: string, key: string): Omit<BuiltAtlases, 'bundle'> | undefined {
  const index = `${folder}/atlases.json`;
  if (!existsSync(index)) return undefined;
  const saved: { key: string; atlases: AtlasData[] } = JSON.parse(readFileSync(index, 'utf8'));
  if (saved.key !== key) return undefined;
  const images = saved.atlases.map(({ image }) => [image, readFileSync(`${folder}/${image}`)]);
  return { atlases: saved.atlases, images: Object.fromEntries(images) };
}

function writeCache(folder: string, key: string, { atlases, images }: Omit<BuiltAtlases, 'bundle'>): void {
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  for (const [image, png] of Object.entries(images)) writeFileSync(`${folder}/${image}`, png);
  writeFileSync(`${folder}/atlases.json`, JSON.stringify({ key, atlases }));
}

interface Wanted {
  bundle: string;
  icons: string[];
  /** Of the icons, those that are seen soon after the start. */
  first?: ReadonlySet<string>;
}

/** Draws the pictures of each bundle on as few pages as they need. The same names always give the same bytes. */
export async function buildAtlases(bundles: Wanted[]): Promise<BuiltAtlases[]> {
  const code = maker();
  const built: BuiltAtlases[] = [];
  for (const { bundle, icons, first = new Set<string>() } of bundles) {
    const drawings = resolveAll(icons);
    const content = drawings.map(({ name, svg, picture: { slice } }) => [name, svg, slice, first.has(name)]);
    const key = createHash('sha256')
      .update(JSON.stringify([code, content]))
      .digest('hex');
    const folder = `${cache}/${bundle}`;
    let pages = readCache(folder, key);
    if (!pages) {
      pages = await build(drawings, first);
      writeCache(folder, key, pages);
    }
    built.push({ bundle, ...pages });
  }
  return built;
}
