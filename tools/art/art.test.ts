/*
 * Checks pictures, atlases, models and sounds by what comes out: pixels, places on a page, clips
 * and samples. Names go through resolveIcon, as they do when atlases are built, so a picture that
 * a table or model asks for but that can't be resolved fails here. Loops over many entries mostly
 * pass the name to expect, so that a failure tells which entry it was.
 */
import { renderAsync } from '@resvg/resvg-js';
import { expect, test } from 'vitest';
import { tables } from '#server/tables';
import { buildAtlases } from './atlas';
import { resolveIcon } from './icons';
import { kit } from './kit';
import { loadModels, loadSpines, modelPictures } from './models';
import { pack } from './pack';
import { renderEffects, renderLoops } from './sounds';

// Besides slips in the name itself, two rows cover the part after @: a wrong name loses its colour
// in the proposal, a right name with a wrong colour gets a known one.
test.each([
  ['emoji/foxx', 'emoji/fox'],
  ['big/dagge', 'big/dagger'],
  ['kit/buton_gold', 'kit/button_gold'],
  ['skill/sword-clsh@red', 'skill/sword-clash'],
  ['skill/sword-clash@rad', 'skill/sword-clash@red'],
  ['part/sward_1', 'part/sword_1'],
  ['view/test/sparks', 'view/test/spark'],
])('an unknown name %s is refused and %s proposed', (name, near) => {
  expect(resolveIcon(name)).toEqual({ error: expect.stringContaining(`did you mean ${near}?`) });
});

test('a PNG beside the markup is drawn as it is', async () => {
  const found = resolveIcon('view/test/spark');
  // Also narrows the type, so that svg can be read below.
  if ('error' in found) throw new Error(found.error);
  const { width, height, pixels } = await renderAsync(found.svg);
  // Pixels are four bytes each, row by row, with alpha last: for 24, 24 in a picture 48 wide that
  // is byte (24 * 48 + 24) * 4 + 3 = 4707.
  const alphaAt = (x: number, y: number) => pixels[(y * width + x) * 4 + 3];
  // An opaque middle shows that the PNG was drawn at all, a clear corner that its transparency was
  // kept.
  expect([width, height, alphaAt(24, 24), alphaAt(2, 2)]).toEqual([48, 48, 255, 0]);
});

test('pictures on a page do not overlap and keep within it', () => {
  // Looks random but is the same in each run: widths from 10 to 99 and heights from 10 to 129,
  // starting with 10 by 10, 47 by 63 and 84 by 116.
  const sizes = Array.from({ length: 160 }, (_, i) => ({
    w: 10 + ((i * 37) % 90),
    h: 10 + ((i * 53) % 120),
  }));
  const side = 512;
  const places = pack(sizes, side);
  // Guards how tightly pictures are packed: a looser way would need more pages and still pass the
  // checks below.
  expect(new Set(places.map(({ page }) => page)).size).toBe(3);
  for (const [i, a] of places.entries()) {
    const { w, h } = sizes[i]!;
    expect(a.x + w <= side && a.y + h <= side).toBe(true);
    for (const [j, b] of places.entries()) {
      // Compares each pair once, and only on the same page, as places on different pages may
      // coincide.
      if (j <= i || a.page !== b.page) continue;
      // Two boxes are apart if one ends before the other begins, across or down. Touching is
      // allowed: a box from 0 with width 10 and one at 10 don't overlap.
      const apart = a.x + w <= b.x || b.x + sizes[j]!.w <= a.x || a.y + h <= b.y || b.y + sizes[j]!.h <= a.y;
      expect(apart, `${i} and ${j}`).toBe(true);
    }
  }
});

test('the cuts of a stretching picture leave something to stretch', () => {
  for (const [name, { width, height, slice }] of kit) {
    if (!slice) continue;
    const [left, top, right, bottom] = slice;
    // Strictly less, because cuts that add up to the full size would leave a middle of zero.
    expect(left + right < width && top + bottom < height, name).toBe(true);
  }
});

test('what the guide frames can be seen', async () => {
  for (const { frame } of tables.guideHighLightRef) {
    const icon = resolveIcon(frame);
    const { width, height, pixels } = await renderAsync('svg' in icon ? icon.svg : '');
    // The number of the middle pixel: in a picture of 100 by 60 it is 30 * 100 + 50 = 3050.
    const middle = Math.floor(height / 2) * width + Math.floor(width / 2);
    // The middle has to be fully clear, or the frame would hide what it points at.
    expect(pixels[4 * middle + 3], frame).toBe(0);
  }
});

test('atlases hold each picture once, at its size, and come out the same again', async () => {
  // The fox is named twice on purpose and must still come out as one frame.
  const sheets = { some: ['kit/panel', 'emoji/fox', 'emoji/fox'], others: ['skill/sword-clash@3'] };
  const bundles = [{ bundle: 'art-test', sheets }];
  const [first] = await buildAtlases(bundles);
  const frames = Object.assign({}, ...first!.atlases.map(atlas => atlas.frames));
  expect(Object.keys(frames).sort()).toEqual(['emoji/fox', 'kit/panel', 'skill/sword-clash@3']);
  // The first two sizes are pixels on the page without the repeated edge, the last two are units
  // of the picture: 108 for 72 is 1.5 pixels per unit.
  expect(frames['emoji/fox']).toMatchObject({ w: 108, h: 108, width: 72, height: 72 });
  expect(frames['kit/panel']).toMatchObject({ w: 108, h: 120, slice: [26, 26, 26, 34] });
  // Numbers start at 0 for each sheet. A single icon is too few for pages of its own, so the fox
  // shares one with the panel.
  expect(Object.keys(first!.images)).toEqual(['some_0.png', 'others_0.png']);
  expect(await buildAtlases(bundles)).toEqual([first]);
  await expect(buildAtlases([{ bundle: 'art-test', sheets: { some: ['emoji/nothing'] } }])).rejects.toThrow(
    'emoji/nothing',
  );
});

test('fighters have the clips that a fight plays, with marks that do something', () => {
  const models = loadModels();
  const needed = ['idle', 'run', 'hit', 'die', 'flyUp', 'flyDown', 'start', 'attack'];
  for (const [name, { clips }] of Object.entries(models)) {
    // Jars and crates are passed over, as are models outside these four folders; their pictures
    // are still checked below.
    if (!/^model\/(hero|pet|monster|boss)\//.test(name) || /jar|crate/.test(name)) continue;
    expect(Object.keys(clips), name).toEqual(expect.arrayContaining(needed));
    // An attack without such a mark would play but never strike, so at least one is required.
    const strikes = clips.attack!.marks!.filter(({ method }) => /^on(HitEvent|Send)$/.test(method));
    expect(strikes.length, name).toBeGreaterThan(0);
  }
  for (const picture of modelPictures(Object.values(models)))
    expect(resolveIcon(picture)).toHaveProperty('svg');
});

test('soul sprites have the clips of a fight and looks of their own', () => {
  for (const [name, { clips, skins }] of Object.entries(loadSpines())) {
    if (!name.startsWith('spine/spirit_')) continue;
    expect(Object.keys(clips), name).toEqual(expect.arrayContaining(['idle', 'attack', 'skill']));
    // Without the fallback, a sprite that has no skins would end in a TypeError instead of a
    // failure with its name.
    expect(Object.keys(skins ?? {}), name).toContain('skin_1');
  }
  for (const picture of modelPictures(Object.values(loadSpines())))
    expect(resolveIcon(picture)).toHaveProperty('svg');
});

test('sounds are not too loud, do not click, and music closes its loop', () => {
  const loops = renderLoops();
  for (const [name, samples] of Object.entries({ ...renderEffects(), ...loops })) {
    // Loudness is measured on the first 100,000 samples only; what comes later in a longer sound
    // isn't looked at.
    expect(
      samples.slice(0, 1e5).reduce((most, value) => Math.max(most, Math.abs(value)), 0),
      name,
    ).toBeLessThan(0.8);
    if (name in loops) {
      // From the last sample to the first it goes on as it does everywhere.
      const step = (i: number) => Math.abs(samples[i]! - samples.at(i - 1)!);
      // Starts at 1, so the seam itself isn't part of what it is measured against. For step(0),
      // at(-1) gives the last sample. If the largest step is 0.1, the seam must stay below 0.05.
      let largest = 0;
      for (let i = 1; i < samples.length; i++) largest = Math.max(largest, step(i));
      expect(step(0), name).toBeLessThan(largest / 2);
    } else {
      // An effect starts from silence and ends in it, so a first or last sample far from zero
      // would be heard as a click.
      expect(Math.abs(samples[0]!), name).toBeLessThan(0.01);
      expect(Math.abs(samples.at(-1)!), name).toBeLessThan(0.01);
    }
  }
});
